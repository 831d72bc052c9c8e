import { type ChildProcess, spawn } from 'node:child_process';

/** How long a first start waits for the versions that the app is built with. */
const PATIENCE = 15_000;

/**
 * Brings missing data while the app already runs. In processes of their own: reading the sources would keep the
 * backend from answering for seconds.
 */
export function bringMissing() {
  let running: ChildProcess | undefined;
  let isStopped = false;
  const run = (...script: string[]): Promise<void> =>
    new Promise((resolve) => {
      if (isStopped) return;
      running = spawn(process.execPath, ['--import', 'tsx', ...script], {
        // The channel tells it when this process has ended.
        stdio: ['inherit', 'inherit', 'inherit', 'ipc'],
        detached: true,
      });
      running.on('close', () => resolve());
    });
  const quick = run('tools/data.ts', '--quick');
  return {
    soon: (): Promise<void> =>
      Promise.race([quick, new Promise<void>((resolve) => setTimeout(resolve, PATIENCE))]),
    /** The large word files too; then the app is built with whatever has come. */
    async rest(build: boolean): Promise<void> {
      await quick;
      await run('tools/data.ts');
      if (build) await run('tools/web.ts');
    },
    stop(): void {
      isStopped = true;
      // Ends the process together with those that it has started.
      if (running?.pid && running.exitCode === null) process.kill(-running.pid);
    },
  };
}
