/** The backend alone: `npx tsx local/main.ts --port 54321 --folder .local/backend` */
import { parseArgs } from 'node:util';
import { startMedia } from './media/start.ts';
import { startHost } from './server.ts';

async function main() {
  const { values } = parseArgs({
    options: {
      port: { type: 'string', default: '54321' },
      folder: { type: 'string', default: '.local/backend' },
      address: { type: 'string' },
    },
  });
  const host = await startHost({ ...values, port: Number(values.port), settings: process.env });
  console.log(`The backend is ready at ${host.url}`);
  const stopMedia = await startMedia(host);
  for (const signal of ['SIGINT', 'SIGTERM'] as const) {
    process.once(signal, () =>
      stopMedia()
        .then(() => host.close())
        .then(() => process.exit(0)),
    );
  }
}

main().catch((error: Error) => {
  console.error(error.message);
  process.exit(1);
});
