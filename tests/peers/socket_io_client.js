// A public socket.io client. Sends back what it gets, and prints what happens to its connection.
//   node socket_io_client.js URL KEY
const { io } = require('socket.io-client');

const [url, key] = process.argv.slice(2);
const socket = io(url, { transports: ['websocket'], auth: { key }, reconnectionDelay: 50, randomizationFactor: 0 });
socket.on('connect', () => console.log('connected'));
socket.on('connect_error', (error) => console.log('error ' + error.message));
socket.on('disconnect', (reason) => console.log('disconnected ' + reason));
socket.on('echo', (value, reply) => (reply ? reply(value) : socket.emit('echo', value)));
socket.on('ask me', (value) => socket.emit('question', value, (answer) => socket.emit('answered', answer)));
socket.on('leave', () => socket.disconnect());
