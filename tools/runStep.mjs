import { spawn } from 'node:child_process';
import { setPriority } from 'node:os';

const isWindows = process.platform === 'win32';
/** Processes of steps that have not ended. Each is the leader of a process group, because steps start more processes. */
const running = new Set();

function stop(child) {
  if (isWindows) child.kill();
  else process.kill(-child.pid, 'SIGKILL');
}

process.on('exit', () => running.forEach(stop));
for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP']) process.on(signal, () => process.exit(1));

/**
 * Runs a command. Resolves to its output, and to whether it has succeeded. Stops the command with all its processes if
 * it prints nothing for `maxSilenceMs` milliseconds, because then it would probably never end.
 */
export function runStep(command, args, { priority, maxSilenceMs }) {
  return new Promise((done) => {
    const output = [];
    const child = spawn(command, args, { shell: isWindows, detached: !isWindows, stdio: ['ignore', 'pipe', 'pipe'] });
    const silence = setTimeout(() => {
      output.push(
        Buffer.from(`\nSTOPPED: this step has printed nothing for ${Math.round(maxSilenceMs / 60_000)} minutes.`),
      );
      stop(child);
    }, maxSilenceMs);
    const end = (passed) => {
      clearTimeout(silence);
      running.delete(child);
      done({ passed, text: Buffer.concat(output).toString().trim() });
    };
    if (child.pid) {
      running.add(child);
      if (priority) setPriority(child.pid, priority);
    }
    for (const stream of [child.stdout, child.stderr]) {
      stream.on('data', (text) => {
        output.push(text);
        silence.refresh();
      });
    }
    child.on('error', (error) => {
      output.push(Buffer.from(`${command} could not be started: ${error.message}`));
      end(false);
    });
    child.on('close', (code) => end(code === 0));
  });
}
