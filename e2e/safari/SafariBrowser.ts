import assert from 'node:assert/strict';
import { type ChildProcess, spawn } from 'node:child_process';
import { once } from 'node:events';
import { writeFileSync } from 'node:fs';
import { type AddressInfo, createServer } from 'node:net';
import { setTimeout as pause } from 'node:timers/promises';
import { fileURLToPath } from 'node:url';
import { PHONE } from '../interruptedPlays';
import type { PagePoint } from '../Player';

/** Program that opens the window. */
const PROGRAM = fileURLToPath(new URL('window.js', import.meta.url));
/** Both times are long, because a busy machine is slow. */
const START_TIMEOUT_MS = 60_000;
const SCRIPT_TIMEOUT_MS = 120_000;
/** Time between two points of a moving finger. */
const MOVE_MS = 16;

/**
 * A window with the engine of Safari, which is controlled by WebKitWebDriver. It has the members of Playwright's `Page` that
 * a `Player` needs for the tutorial.
 */
export class SafariBrowser {
  readonly touchscreen = { tap: (x: number, y: number) => this.touch({ x, y }) };
  /** Everything that the browser has printed, including the console of the page. */
  output = '';
  private driver: ChildProcess | undefined;
  /** URL of the WebDriver session. */
  private session = '';

  private constructor(
    /** Folder in which the browser stores its data. */
    private readonly profile: string,
    private readonly display: string,
  ) {}

  static async open(profile: string): Promise<SafariBrowser> {
    // Chooses a free display, and prints its number to the file descriptor 3.
    const options = ['-displayfd', '3', '-screen', '0', '1024x1024x24', '-nolisten', 'tcp'];
    const screen = spawn('Xvfb', options, { stdio: ['ignore', 'ignore', 'ignore', 'pipe'] });
    const signal = AbortSignal.timeout(START_TIMEOUT_MS);
    const [display] = await once(screen.stdio[3] ?? assert.fail(), 'data', { signal });
    const browser = new SafariBrowser(profile, `:${String(display).trim()}`);
    process.once('exit', () => {
      browser.kill();
      screen.kill();
    });
    await browser.start();
    return browser;
  }

  /** Opens the window again after `kill`. */
  async start(): Promise<void> {
    const port = await findFreePort();
    this.driver = spawn('WebKitWebDriver', [`--port=${port}`], {
      env: { ...process.env, DISPLAY: this.display },
      stdio: ['ignore', 'pipe', 'pipe'],
      // Creates a process group, so that `kill` reaches all processes of the browser.
      detached: true,
    });
    for (const stream of [this.driver.stdout, this.driver.stderr]) {
      stream?.on('data', (text) => {
        this.output += text;
      });
    }
    this.session = `http://127.0.0.1:${port}/session`;
    await this.waitForDriver();
    const { width, height } = PHONE.viewport;
    const args = ['-m', PROGRAM, this.profile, `${width}`, `${height}`];
    const capabilities = { alwaysMatch: { 'webkitgtk:browserOptions': { binary: '/usr/bin/gjs', args } } };
    const { sessionId } = await this.send<{ sessionId: string }>('', { capabilities });
    this.session += `/${sessionId}`;
    await this.send('/timeouts', { script: SCRIPT_TIMEOUT_MS });
  }

  /** Kills all processes of the browser at once. Only what the browser has written to the disk is left. */
  kill(): void {
    if (this.driver?.pid) process.kill(-this.driver.pid, 'SIGKILL');
    this.driver = undefined;
  }

  async goto(url: string): Promise<void> {
    await this.send('/url', { url });
  }

  async goBack(): Promise<void> {
    await this.send('/back', {});
  }

  async evaluate<Result, Argument>(
    run: (argument: Argument) => Result | Promise<Result>,
    argument?: Argument,
  ): Promise<Result> {
    const script = `
      const [argument, end] = arguments;
      Promise.resolve(argument).then(${run}).then((result) => end({ result }), (error) => end({ error: String(error) }));
    `;
    const answer = await this.send<{ result: Result; error?: string }>('/execute/async', {
      script,
      args: [argument ?? null],
    });
    if (answer.error) throw new Error(answer.error);
    return answer.result;
  }

  waitForTimeout(milliseconds: number): Promise<void> {
    return pause(milliseconds);
  }

  /** Touches the page at the first point, and moves the finger to the others. */
  async touch(...points: readonly PagePoint[]): Promise<void> {
    const [start, ...moves] = points.map((point) => ({ type: 'pointerMove', duration: MOVE_MS, ...point }));
    const actions = [start, { type: 'pointerDown', button: 0 }, ...moves, { type: 'pointerUp', button: 0 }];
    await this.send('/actions', { actions: [{ type: 'pointer', id: 'finger', actions }] });
  }

  async screenshot({ path = '' }: { readonly path?: string } = {}): Promise<Buffer> {
    const picture = Buffer.from(await this.send<string>('/screenshot'), 'base64');
    if (path) writeFileSync(path, picture);
    return picture;
  }

  private async waitForDriver(): Promise<void> {
    const end = Date.now() + START_TIMEOUT_MS;
    while (!(await fetch(this.session.replace('session', 'status')).catch(() => undefined))) {
      if (Date.now() > end) throw new Error(`WebKitWebDriver has not started:\n${this.output}`);
      await pause(100);
    }
  }

  private async send<Result>(path: string, body?: object): Promise<Result> {
    const request = body && { method: 'POST', body: JSON.stringify(body) };
    const response = await fetch(this.session + path, request);
    const { value } = (await response.json()) as { value: Result };
    if (!response.ok) throw new Error(`WebKitWebDriver has refused "${path}": ${JSON.stringify(value)}`);
    return value;
  }
}

async function findFreePort(): Promise<number> {
  const server = createServer().listen(0, '127.0.0.1');
  await once(server, 'listening');
  const { port } = server.address() as AddressInfo;
  server.close();
  await once(server, 'close');
  return port;
}
