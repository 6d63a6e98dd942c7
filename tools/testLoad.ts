import { fork } from 'node:child_process';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { parseArgs } from 'node:util';
import { startOfWeek } from '#framework/time/GameDate';
import { GameServer } from '#server/GameServer';
import { WEEK } from '#server/league/calendar';
import { loadPlayedSave } from './players/cachedSave';
import type { LoadTestOptions, LoadTestReport } from './testLoad/players';

/**
 * `npm run test:load -- --players 2000`: this many players save every four seconds, while a week of the league ends.
 * With `--looks`, they also open rankings. Prints how long the server needs for its answers.
 */
const { values } = parseArgs({
  options: {
    players: { type: 'string', default: '2000' },
    looks: { type: 'boolean', default: false },
    level: { type: 'string', default: '8' },
    seconds: { type: 'string', default: '60' },
  },
});

/** Number of players in one process. With more players, the process itself would delay the requests. */
const PLAYERS_PER_PROCESS = 500;
/** The measurement starts this many seconds before the end of the week. */
const SECONDS_BEFORE_MIDNIGHT = 10;

const folder = mkdtempSync(join(tmpdir(), 'crowd-'));
const server = new GameServer({ dataFolder: folder, played: await loadPlayedSave(Number(values.level)) });
await server.start();
const count = Math.ceil(Number(values.players) / PLAYERS_PER_PROCESS);
const program = fileURLToPath(new URL('testLoad/players.ts', import.meta.url));
const groups = Array.from({ length: count }, () => fork(program));
const receive = <Message>(group: (typeof groups)[number]): Promise<Message> =>
  new Promise((resolve, reject) => {
    group.once('message', (message) => resolve(message as Message));
    group.once('exit', (code) => reject(new Error(`A process with players has ended early, with exit code ${code}.`)));
  });

try {
  const options: LoadTestOptions = {
    address: server.address,
    players: Math.ceil(Number(values.players) / count),
    looks: values.looks,
    seconds: Number(values.seconds),
  };
  // The login is not measured, so the groups can log in one after another.
  for (const group of groups) {
    group.send(options);
    await receive(group);
  }
  const { clock } = server.world;
  const used = process.cpuUsage();
  const began = Date.now();
  server.controls.forwardClock(startOfWeek(clock.now()) + WEEK - SECONDS_BEFORE_MIDNIGHT - clock.now());
  for (const group of groups) group.send('play');
  const reports = await Promise.all(groups.map(receive<LoadTestReport>));
  const { user, system } = process.cpuUsage(used);
  const busy = (user + system) / 1000 / (Date.now() - began);
  for (const what of ['saves', 'looks'] as const) {
    const waits = reports.flatMap((report) => report[what]).sort((a, b) => a - b);
    if (waits.length === 0) continue;
    const at = (share: number) => Math.round(waits[Math.floor((waits.length - 1) * share)] ?? 0);
    console.log(
      `${waits.length} ${what}: half within ${at(0.5)} ms, 99 % within ${at(0.99)} ms, all within ${at(1)} ms`,
    );
  }
  const lost = reports.reduce((sum, report) => sum + report.lost, 0);
  console.log(`${lost} requests had no answer. The server used ${Math.round(busy * 100)} % of a processor`);
} finally {
  for (const group of groups) group.kill();
  await server.stop();
  rmSync(folder, { recursive: true });
}
