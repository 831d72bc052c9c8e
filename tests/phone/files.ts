import { existsSync, readFileSync, statSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { NativeObject } from './expoModules.ts';

/** A file or folder. The app reads what came with it; what it writes is gone at once. */
export class StoredFile extends NativeObject {
  constructor(readonly uri: string) {
    super();
  }
  private get path() {
    return fileURLToPath(this.uri);
  }
  get exists() {
    return existsSync(this.path);
  }
  get size() {
    return statSync(this.path).size;
  }
  async text() {
    return readFileSync(this.path, 'utf8');
  }
  async bytes() {
    return readFileSync(this.path);
  }
  listAsRecords() {
    return [];
  }
  validatePath() {}
  create() {}
  write() {}
  async copy() {}
  async move() {}
  delete() {}
}
