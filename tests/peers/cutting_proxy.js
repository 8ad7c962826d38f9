// Stands between a client and a server on this machine, and cuts all connections again and again, less and less often.
// Prints its port.
//   node cutting_proxy.js PORT MS_BEFORE_FIRST_CUT
const net = require('net');
const [port, firstPause] = process.argv.slice(2).map(Number);

const connections = new Set();
const proxy = net.createServer((client) => {
  const server = net.connect(port, '127.0.0.1');
  for (const [side, other] of [[client, server], [server, client]]) {
    connections.add(side);
    side.pipe(other);
    side.on('error', () => {});
    side.on('close', () => (connections.delete(side), other.destroy()));
  }
});
proxy.listen(0, '127.0.0.1', () => console.log(proxy.address().port));
const cutAfter = (pause) => setTimeout(() => {
  connections.forEach((side) => side.destroy());
  cutAfter(pause * 1.5);
}, pause);
cutAfter(firstPause);
