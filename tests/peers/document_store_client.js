// A public socket.io client that asks a document store, and prints every message as "<event> <JSON>".
//   node document_store_client.js URL EVENT JSON [EVENT JSON ...]
// After each connection it sends all of its events again. Without events it prints what a stream sends, packets as
// Base64.
const { io } = require('socket.io-client');

const [url, ...events] = process.argv.slice(2);
const socket = io(url, {
  transports: ['websocket'], auth: events.length ? { 'x-api-key': 'key' } : {}, reconnectionDelay: 50, randomizationFactor: 0,
});
socket.on('connect', () => {
  console.log('connected');
  for (let i = 0; i < events.length; i += 2) socket.emit(events[i], JSON.parse(events[i + 1]));
});
socket.on('disconnect', (reason) => console.log('disconnected ' + reason));
socket.onAny((event, message) =>
  console.log(event + ' ' + (Buffer.isBuffer(message) ? message.toString('base64') : JSON.stringify(message))));
