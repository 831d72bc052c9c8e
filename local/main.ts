/** The backend alone: `npx tsx local/main.ts --port 54321 --folder .local/backend` */
import { parseArgs } from 'node:util';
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
  for (const signal of ['SIGINT', 'SIGTERM'] as const) {
    process.once(signal, () => host.close().then(() => process.exit(0)));
  }
}

main().catch((error: Error) => {
  console.error(error.message);
  process.exit(1);
});
