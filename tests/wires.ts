import { createSocket, type Socket } from 'node:dgram';
import type { BrowserContext } from 'playwright-core';

/**
 * The network between browsers that talk to each other directly. A browser's own "offline" doesn't reach such
 * connections, so all of them are led through here, where they can be cut.
 */
export function wires() {
  const sockets: Socket[] = [];
  let isCut = false;

  /** A way to a browser's port; what comes back goes to whoever used it last. */
  function way(address: string, port: number): Promise<number> {
    const socket = createSocket(address.includes(':') ? 'udp6' : 'udp4');
    sockets.push(socket);
    let user = { address, port };
    socket.on('error', () => {});
    socket.on('message', (data, from) => {
      if (from.port !== port) user = from;
      const to = from.port === port ? user : { address, port };
      if (!isCut) socket.send(data, to.port, to.address);
    });
    return new Promise((resolve) => socket.bind(0, address, () => resolve(socket.address().port)));
  }

  return {
    async lead(context: BrowserContext) {
      await context.exposeFunction('wayTo', way);
      await context.addInitScript(reroute);
    },
    async cut(context: BrowserContext) {
      isCut = true;
      await context.setOffline(true);
    },
    async mend(context: BrowserContext) {
      isCut = false;
      await context.setOffline(false);
    },
    close() {
      for (const socket of sockets) socket.close();
    },
  };
}

/** Runs in the browser: every address that the other side names is replaced by a way of ours. */
function reroute() {
  const page = window as unknown as {
    wayTo(address: string, port: number): Promise<number>;
    connections: RTCPeerConnection[];
  };
  page.connections = [];
  interface Given {
    candidate?: string;
    type?: string;
    sdp?: string;
  }
  type Take = (this: RTCPeerConnection, given: Given) => Promise<void>;
  const connection = RTCPeerConnection.prototype as unknown as Record<string, Take>;
  const { addIceCandidate, setRemoteDescription } = connection;
  connection.addIceCandidate = async function (given) {
    const words = given.candidate?.split(' ') ?? [];
    const [, , protocol, , address = '', port] = words;
    if (protocol?.toLowerCase() !== 'udp') return;
    words[5] = String(await page.wayTo(address, Number(port)));
    return addIceCandidate!.call(this, { ...given, candidate: words.join(' ') });
  };
  connection.setRemoteDescription = function ({ type, sdp }) {
    if (!page.connections.includes(this)) page.connections.push(this);
    return setRemoteDescription!.call(this, { type, sdp: sdp?.replace(/a=candidate.*\r\n/g, '') });
  };
}
