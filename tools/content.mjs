// `npm run content`: pictures are drawn on all cores, which Node has to know before it starts.
import { availableParallelism } from 'node:os';
import { run } from './setup.mjs';

const env = { UV_THREADPOOL_SIZE: String(Math.max(4, availableParallelism())), ...process.env };
const build = ['--import', 'tsx', 'tools/content/build.ts', ...process.argv.slice(2)];
process.exitCode = run(process.execPath, build, { env, shell: false });
