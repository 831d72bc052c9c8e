/**
 * The Bible data that the repository doesn't hold: the versions shipped with the app, and the word data and cross
 * references of the public bucket. `npx tsx tools/data.ts` makes what is missing from public sources and lays all of
 * it out; run again, it goes on where it stopped. `DATA_MIRROR` names a server to ask in place of the public ones.
 *   --quick    only makes what is soon had, and lays nothing out
 *   --sample   lays out samples for tests where the real data isn't here
 */
import { rmSync } from 'node:fs';
import { join } from 'node:path';
import { isWhole, layOut, OWN_PACK, packFolder } from './data/layOut.ts';
import { makePack } from './data/pack.ts';
import { serveSample } from './data/sample.ts';
import { layOutKnowledge } from './knowledge.ts';
// The map's library and the app's own pages are laid out by the same command.
import './mapLibrary.ts';
import './boardPage.ts';
import './notePage.ts';

// `./run` may be ended before it can end what it has started.
process.once('disconnect', () => process.exit(1));
process.channel?.unref();

const say = (line: string) => console.log(`Bible data: ${line}`);
const [option] = process.argv.slice(2);

async function make(): Promise<void> {
  const failures = await makePack(OWN_PACK, { quick: option === '--quick', say });
  if (!failures.length) return;
  say(`some is not here yet, and the next run goes on with it (${failures[0]}).`);
  // A release must not go on without it.
  process.exitCode = 1;
}

async function layOutSample(): Promise<void> {
  const pack = join(OWN_PACK, '../data-sample');
  const server = await serveSample();
  process.env.DATA_MIRROR = server.url;
  rmSync(pack, { recursive: true, force: true });
  const failures = await makePack(pack, { sources: server.sources, say: () => {} });
  await server.close();
  if (failures.length) throw new Error(failures.join('\n'));
  layOut(pack);
}

if (isWhole(packFolder())) layOut();
else if (option === '--sample') await layOutSample();
else {
  await make();
  if (option !== '--quick') layOut();
}
if (option !== '--quick') layOutKnowledge();
