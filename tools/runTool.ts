import { spawn } from 'node:child_process';
import { fileURLToPath } from 'node:url';

const ROOT = fileURLToPath(new URL('../', import.meta.url));

export const CODE_GENERATOR = 'tools/generate.ts';
export const CONTENT_BUILD = 'tools/content.mjs';

/** Runs one of these programs without blocking this process. Also resolves if it fails, after it has printed its errors. */
export function runTool(file: string): Promise<void> {
  return new Promise((done) => {
    const child = spawn(process.execPath, ['--import', 'tsx', file], { cwd: ROOT, stdio: 'inherit' });
    child.on('error', (error) => {
      console.error(error.message);
      done();
    });
    child.on('exit', () => done());
  });
}
