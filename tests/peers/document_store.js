// A document store on the public socket.io server, whose documents change all the time while its connections are cut.
// Prints its port, and at the end all documents as JSON: {table: [{_id, content}, ...]}.
//   node document_store.js CHANGES MS_BETWEEN_CHANGES MS_BETWEEN_CUTS
const http = require('http').createServer();
const server = new (require('socket.io').Server)(http);
const [changes, pause, cutPause] = process.argv.slice(2).map(Number);

const tables = { points: [], sets: [] };
const watches = new Set(); // {socket, channel, table, id}
let channels = 0;

const read = ({ table, id }) => {
  const documents = tables[table] || [];
  return id === null ? documents : documents.find((document) => document._id === id) || null;
};

server.on('connection', (socket) => {
  socket.on('fetch', ({ requestId, request }) =>
    socket.emit('fetch', { requestId, status: 'success', data: read(request) }));
  socket.on('subscribe', ({ requestId, request }) => {
    const watchChannel = 'watch' + ++channels;
    watches.add({ socket, channel: watchChannel, table: request.table, id: request.id });
    socket.emit('subscribe', { requestId, status: 'success', watchChannel, data: read(request) });
  });
  socket.on('unsubscribe', ({ watchChannel }) =>
    watches.forEach((watch) => watch.channel === watchChannel && watches.delete(watch)));
  socket.on('disconnect', () => watches.forEach((watch) => watch.socket === socket && watches.delete(watch)));
});

const tell = (table, change) => watches.forEach((watch) => {
  if (watch.table === table && (watch.id === null || watch.id === change._id)) watch.socket.emit(watch.channel, change);
});

// Always the same row of numbers.
let seed = 7;
const random = (below) => (seed = (seed * 48271) % 2147483647) % below;

function changeSomething(number) {
  const table = random(4) === 0 ? 'sets' : 'points';
  const documents = tables[table];
  const kind = random(10);
  if (documents.length === 0 || (kind < 4 && table === 'points')) {
    const newOffset = random(documents.length + 1);
    const document = { _id: 'd' + number, content: { number, at: { $date: new Date(1e12 + number).toISOString() } } };
    documents.splice(newOffset, 0, document);
    tell(table, { type: 'add', _id: document._id, newVal: document.content, newOffset });
  } else if (kind < 6 && table === 'points') {
    const oldOffset = random(documents.length);
    const [document] = documents.splice(oldOffset, 1);
    tell(table, { type: 'remove', _id: document._id, oldOffset });
  } else {
    const oldOffset = random(documents.length);
    const [document] = documents.splice(oldOffset, 1);
    const newOffset = random(documents.length + 1);
    document.content = { ...document.content, number, text: 'été '.repeat(random(50)) };
    documents.splice(newOffset, 0, document);
    tell(table, { type: 'change', _id: document._id, newVal: document.content, newOffset, oldOffset });
  }
}

http.listen(0, '127.0.0.1', () => console.log(http.address().port));
server.once('connection', () => {
  const cuts = setInterval(() => server.sockets.sockets.forEach((s) => s.conn.transport.socket.terminate()), cutPause);
  let number = 0;
  const work = setInterval(() => {
    changeSomething(++number);
    if (number < changes) return;
    clearInterval(work);
    clearInterval(cuts);
    console.log(JSON.stringify(tables));
  }, pause);
});
