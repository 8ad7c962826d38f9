// A public socket.io server that does what its client asks for. Prints its port.
//   node socket_io_server.js [--port N] [--ping MS] [--certificate FILE --key FILE]
const fs = require('fs');
const { parseArgs } = require('util');
const { Server } = require('socket.io');

const text = { type: 'string' };
const { values: options } = parseArgs({ options: { port: text, ping: text, certificate: text, key: text } });
const http = options.key
  ? require('https').createServer({ cert: fs.readFileSync(options.certificate), key: fs.readFileSync(options.key) })
  : require('http').createServer();
const ping = Number(options.ping || 25000);
const server = new Server(http, { pingInterval: ping, pingTimeout: ping, maxHttpBufferSize: 1e8 });

server.use((socket, next) => {
  if (socket.handshake.auth.key === 'good' || socket.handshake.headers['x-api-key'] === 'good') return next();
  next(new Error('bad key'));
});

server.on('connection', (socket) => {
  socket.emit('welcome', { auth: socket.handshake.auth, header: socket.handshake.headers['x-api-key'] || null });
  socket.on('echo', (value, reply) => (reply ? reply(value) : socket.emit('echo', value)));
  socket.on('ask me', (value) => socket.emit('question', value, (answer) => socket.emit('answered', answer)));
  socket.on('count', ({ times, size }) => {
    for (let i = 0; i < times; ++i) socket.emit('item', { number: i, bytes: Buffer.alloc(size, i & 255) });
  });
  socket.on('kick', () => socket.disconnect());
  socket.on('cut', () => socket.conn.transport.socket.terminate());
});

http.listen(Number(options.port || 0), '127.0.0.1', () => console.log(http.address().port));
