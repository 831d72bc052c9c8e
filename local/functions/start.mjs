// A worker thread has to bring its own reader of TypeScript: flags don't reach it on Node 20.
import { register as registerRequire } from 'tsx/cjs/api';
import { register } from 'tsx/esm/api';

registerRequire();
register();
await import('./worker.ts');
