/** What the parts of the local backend (rest, auth, storage, realtime, functions) share. */

export interface Claims {
  role: 'anon' | 'authenticated' | 'service_role';
  /** The member's id; absent for guests. */
  sub?: string;
  email?: string;
  exp?: number;
  [claim: string]: unknown;
}

export interface Tx {
  query<Row = Record<string, unknown>>(
    sql: string,
    values?: unknown[],
  ): Promise<{ rows: Row[]; count: number }>;
}

export interface Db {
  /** One transaction under the role and claims of a caller; null runs as the owner of the database. */
  as<Result>(claims: Claims | null, work: (tx: Tx) => Promise<Result>): Promise<Result>;
  /** Postgres notices (`listen`), used to learn of changed rows. */
  listen(channel: string, heard: (payload: string) => void): Promise<() => void>;
  close(): Promise<void>;
}

export interface Host {
  db: Db;
  /** Base address that clients use, without a trailing slash. */
  url: string;
  /** Folder that outlives restarts: the database, stored objects, keys. */
  folder: string;
  keys: { publishable: string; service: string; secret: Uint8Array };
  /** Settings for server functions, as the hosted project's secrets. */
  settings: Record<string, string | undefined>;
  /** Answers what no part of the backend does: the app's own pages. */
  pages?: Answer;
  /** Checks the bearer token (or the publishable key) and throws `Refused` for a forged or expired one. */
  claims(authorization: string | null): Promise<Claims>;
}

/** Answers one request below its prefix (`/rest/v1`, `/auth/v1`, `/storage/v1`, `/functions/v1`). */
export type Answer = (request: Request, url: URL, host: Host) => Promise<Response>;

/** An answer other than success that every part words alike. */
export class Refused extends Error {
  constructor(
    readonly status: number,
    message: string,
    readonly code?: string,
    readonly extra?: Record<string, unknown>,
  ) {
    super(message);
  }
}
