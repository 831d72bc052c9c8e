// Plain JavaScript: a thread would have to load a reader of TypeScript first, at every start.
import { parentPort, workerData } from 'node:worker_threads';
import { PGlite, types } from '@electric-sql/pglite';

const { folder, extensions, engine } = workerData;

const isoTime = (text) =>
  text.replace(' ', 'T').replace(/([+-]\d\d)(:?\d\d)?$/, (_, hours, minutes = ':00') => hours + minutes);

const pg = await PGlite.create({
  dataDir: folder,
  extensions: Object.fromEntries(
    await Promise.all(
      extensions.map(async (name) => [name, (await import(`@electric-sql/pglite/contrib/${name}`))[name]]),
    ),
  ),
  // Values come out as the REST gateway's JSON shows them, and text always goes in as it stands.
  parsers: {
    [types.DATE]: (text) => text,
    [types.TIMESTAMP]: (text) => text.replace(' ', 'T'),
    [types.TIMESTAMPTZ]: isoTime,
    [types.INT8]: Number,
    [types.NUMERIC]: Number,
  },
  serializers: {
    [types.BOOL]: (value) => (typeof value === 'string' ? value : value ? 't' : 'f'),
    [types.BYTEA]: (value) =>
      typeof value === 'string' ? value : `\\x${Buffer.from(value).toString('hex')}`,
  },
  // The usual 128 MB of buffers would take most of the start.
  startParams: [...PGlite.defaultStartParams, '-c', 'shared_buffers=16MB'],
  ...engine,
});

const works = {
  async query({ sql, values }) {
    const { rows, rowCount, command } = await pg.query(sql, values);
    // Whatever ends says what it did. An engine that lost its way answers like this, and never works again.
    if (!command) throw Object.assign(new Error('The database engine broke'), { lost: true });
    return { rows, count: rowCount ?? 0 };
  },
  async run({ sql }) {
    await pg.exec(sql);
  },
  // Postgres answers the end of a failed transaction without an error, as if it had been asked to take it back.
  async commit() {
    const [{ command }] = await pg.exec('commit');
    if (command !== 'COMMIT') throw new Error('The transaction has failed: nothing was stored');
  },
  async listen({ channel }) {
    await pg.listen(channel, (payload) => parentPort.postMessage({ channel, payload }));
  },
  close: () => pg.close(),
};

let before = Promise.resolve();
parentPort.on('message', ({ id, work, ...asked }) => {
  before = before.then(async () => {
    try {
      parentPort.postMessage({ id, answer: await works[work](asked) });
    } catch ({ message, severity, code, detail, hint, lost }) {
      parentPort.postMessage({ id, failure: { message, severity, code, detail, hint, lost } });
    }
  });
});
parentPort.postMessage({ id: 0 });
