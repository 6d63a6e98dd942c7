import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { EnMid } from '#schema/pb';
import type { GameServerOptions } from '#server/GameServer';
import { SaveChange } from '#server/save/SaveChange';
import { createPlayerSave } from '../players/playerOptions';
import { GameEnvironment } from './GameEnvironment';
import type { HeadlessGame } from './HeadlessGame';
import { Phone } from './Phone';
import { PhoneNetwork, REFUSALS, REQUEST_FAULTS, type Refusal, type RequestFault } from './PhoneNetwork';
import { CALL_FAULTS, type CallFault } from './RuntimeCalls';
import type { RuntimeName } from './runtimes';

/**
 * Who opens the game: "soon" is a player who returns within ten minutes, "later" after an hour. "other player" is another
 * player of the store on the same phone, also within ten minutes. "guest" is a player without WeChat on an iPhone.
 */
const VISITS = ['new', 'soon', 'later', 'reinstalled', 'other player', 'guest'] as const;
export type Visit = (typeof VISITS)[number];
/** On these runtimes, the game does not ask at each start who plays. */
const RUNTIMES_FOR_ONE_PLAYER: readonly RuntimeName[] = ['web', 'wechat', 'qq', 'oppo', 'apple'];

/** Returns all visits that are possible on a runtime. */
export const visitsOn = (runtime: RuntimeName): readonly Visit[] =>
  VISITS.filter((visit) => {
    if (visit === 'guest') return runtime === 'apple';
    return visit !== 'other player' || !RUNTIMES_FOR_ONE_PLAYER.includes(runtime);
  });

/** What fails during one start of the game. */
export interface StartFault {
  readonly name: string;
  apply(phone: Phone, network: PhoneNetwork): void;
}

const CLOSED_SECONDS = 45;
const REFUSED = Object.keys(REFUSALS) as Refusal[];
/** How the server can refuse all requests, and not only logins. */
const REFUSED_REQUESTS: readonly Refusal[] = ['old game', 'banned'];
/** Seconds without files after a refused login. */
const MISSING_SECONDS = [0, 1, 60];
const SECONDS_BETWEEN_STARTS = 15;
const MAX_STARTS = 8;
/** The button of the connection window. After a long interruption, the game only connects again if the player taps it. */
const RETRY_BUTTON = /\/socket_tips_view\/sure_button$/;
/** Longer than the longest interruption, and than the pause until the game then connects again. */
const MAX_UPLOAD_SECONDS = 200;
const HOUR = 3600;

export const callFault = (call: string, fault: CallFault): StartFault => ({
  name: `${call}: ${fault}`,
  apply: ({ calls }) => calls.fail(call, fault),
});

export const requestFault = (request: string, fault: RequestFault): StartFault => ({
  name: `${request}: ${fault}`,
  apply: (_phone, network) => network.fail(request, fault),
});

export const MISSING_ACCOUNT = requestFault('account', 'unanswered');

/** Lets the server refuse a login. Then the game can't load files for some seconds. */
const refusedLogin = (login: string, refusal: Refusal, secondsWithoutFiles: number): StartFault => ({
  name: `${login}: ${refusal}, then ${secondsWithoutFiles} s without files`,
  apply(_phone, network) {
    network.fail(login, refusal);
    network.secondsWithoutFiles = Math.max(network.secondsWithoutFiles, secondsWithoutFiles);
  },
});

/** Lets the server refuse a request. Then the game can't load files for a second. */
const refusedRequest = (request: string, refusal: Refusal): StartFault => ({
  name: `${request}: ${refusal}`,
  apply({ environment: { server } }, network) {
    server.controls.refuseNext(REFUSALS[refusal][0], EnMid[`MID_${request}` as keyof typeof EnMid]);
    network.secondsWithoutFiles = Math.max(network.secondsWithoutFiles, 1);
  },
});

/** Cuts the connection after a step of `PhoneNetwork.steps`. */
export const cut = (step: number, seconds: number): StartFault => ({
  name: `offline for ${seconds} s after step ${step}`,
  apply: (_phone, network) => network.cutAfter(step, seconds),
});

/** Lets the player close the game after a step of `PhoneNetwork.steps`, and open it again. */
const leave = (step: number): StartFault => ({
  name: `closed after step ${step}`,
  apply: (_phone, network) => network.closeAfter(step),
});

export const CLOSED_SERVER: StartFault = {
  name: 'closed server',
  apply({ environment: { server, clock } }) {
    server.controls.setMaintenance(true);
    clock.after(CLOSED_SECONDS * 1000, () => server.controls.setMaintenance(false));
  },
};

/** All builds have these functions, because nobody could log in without them. */
const NEEDED_CALLS = /login|^getUserInfo$/i;
/** All Android apps return the name of their store, so this call can't fail. */
const STORE_NAME = 'Utils.isTapTap';

interface Belongings {
  readonly uid: string;
  readonly coins: number;
}

/**
 * A phone with a player who opens the game again and again. After each start, the trial checks that the right account
 * is open, with all coins and the store.
 */
export class StartTrial {
  readonly phone: Phone;
  /** The last network. */
  network: PhoneNetwork | undefined;
  /** Number of steps until the game was open. */
  stepCount = 0;
  private readonly known = new Map<string, Belongings>();
  private players = 0;

  private constructor(
    readonly runtime: RuntimeName,
    private readonly folder: string,
    readonly environment: GameEnvironment,
  ) {
    this.phone = new Phone(runtime, environment);
  }

  static async begin(runtime: RuntimeName, options: Pick<GameServerOptions, 'played'>): Promise<StartTrial> {
    const folder = mkdtempSync(join(tmpdir(), 'start-'));
    const environment = new GameEnvironment(folder, options);
    await environment.server.start();
    return new StartTrial(runtime, folder, environment);
  }

  async end(): Promise<void> {
    await this.environment.server.stop();
    rmSync(this.folder, { recursive: true });
  }

  /** Opens the game for this visit. `faults` happen during its first start. Returns what was wrong. */
  async visit(visit: Visit, ...faults: readonly StartFault[]): Promise<string[]> {
    const { phone, environment } = this;
    const uid = this.known.get(phone.behaviour.player ?? '')?.uid ?? '';
    if (visit !== 'soon' && visit !== 'other player') {
      await environment.server.controls.endSession(uid);
      environment.clock.forward(HOUR * 1000);
    }
    if (visit === 'new' || visit === 'reinstalled') phone.reinstall();
    if (visit === 'new' || visit === 'other player') phone.behaviour.player = `player ${++this.players}`;
    if (this.runtime === 'web' && visit !== 'soon' && visit !== 'later') this.known.clear();

    for (let start = 1; ; start++) {
      const game = await phone.createGame();
      const network = new PhoneNetwork(game);
      this.network = network;
      const { playStart } = await import('./playStart');
      if (start === 1) for (const fault of faults) fault.apply(phone, network);
      const result = await playStart(game);
      this.stepCount = network.steps.length;
      const problems = result === 'open' ? await this.check(game) : undefined;
      if (problems) return problems;
      game.endAbruptly();
      if (result.startsWith('stuck') || start > MAX_STARTS) return [`start ${start}: ${result}`];
      environment.clock.forward(SECONDS_BETWEEN_STARTS * 1000);
    }
  }

  /** Returns undefined if the game has restarted, because the server has refused a request after the start. */
  private async check(game: HeadlessGame): Promise<string[] | undefined> {
    const { player = '' } = this.phone.behaviour;
    const { uid } = game;
    const coins = game.save.resData.getResourceByType(ResourceType.Coin);
    const expected = this.known.get(player) ?? { uid, coins };
    const problems: string[] = [];
    if (uid !== expected.uid) problems.push(`account ${uid} instead of ${expected.uid}`);
    if (coins !== expected.coins) problems.push(`${coins} coins instead of ${expected.coins}`);
    const others = [...this.known].filter(([name, other]) => name !== player && other.uid === uid);
    if (others.length) problems.push(`the account belongs to ${others[0]?.[0]}`);
    const { ServerConfigManager } = await import('#net/ServerConfigManager');
    if (ServerConfigManager.isInReview) problems.push('there is no store, as if Apple reviewed the app');
    game.save.resData.addResource(ResourceType.Coin, 1);
    this.known.set(player, { uid, coins: coins + 1 });
    const { openButtons } = await import('./readScreen');
    for (let waited = 0; this.readServerCoins(uid) !== coins + 1; waited++) {
      if (waited > MAX_UPLOAD_SECONDS) return [...problems, 'the game does not upload its save'];
      const retry = openButtons().find(({ path }) => RETRY_BUTTON.test(path));
      if (retry) await game.tap(retry);
      await game.upload();
      if (game.hasReloaded && !problems.length) return undefined;
    }
    await game.close();
    return problems;
  }

  private readServerCoins(uid: string): number {
    const { save } = this.environment.server.accounts.find(uid) ?? {};
    const { resMap = [] } = save ? new SaveChange(save.parts).resources : {};
    return resMap.find(({ type }) => type === ResourceType.Coin)?.value ?? 0;
  }
}

/** Begins a trial. Its player has opened the game before, unless `visit` is "new". */
export async function beginTrial(runtime: RuntimeName, visit: Visit): Promise<StartTrial> {
  const trial = await StartTrial.begin(runtime, { played: await createPlayerSave({ level: '2', guides: 'done' }) });
  const { versionConfig } = trial.environment.server.world;
  // Guests can only log in while Apple reviews the app.
  versionConfig.enableIosReview = visit === 'guest';
  if (visit !== 'new') await trial.visit('new');
  versionConfig.enableIosReview = false;
  return trial;
}

/** Returns all faults that can happen in a start like the last one of `trial`. */
export function allFaults({ phone, network, stepCount }: StartTrial): StartFault[] {
  if (!network) throw new Error('The game was not started yet.');
  const { requests } = network;
  const faultsOfCall = (call: string) =>
    CALL_FAULTS.filter((fault) => fault !== 'missing' || !NEEDED_CALLS.test(call)).map((fault) =>
      callFault(call, fault),
    );
  return [
    CLOSED_SERVER,
    MISSING_ACCOUNT,
    ...['create', 'reconnect']
      .filter((login) => requests.http.has(login))
      .flatMap((login) =>
        REFUSED.flatMap((refusal) => MISSING_SECONDS.map((seconds) => refusedLogin(login, refusal, seconds))),
      ),
    ...[...requests.http, ...requests.room]
      .filter((request) => EnMid[`MID_${request}` as keyof typeof EnMid])
      .flatMap((request) => REFUSED_REQUESTS.map((refusal) => refusedRequest(request, refusal))),
    ...[...phone.calls.made].filter((call) => call !== STORE_NAME).flatMap(faultsOfCall),
    ...[...requests.http].flatMap((request) => REQUEST_FAULTS.map((fault) => requestFault(request, fault))),
    ...[...requests.room].flatMap((request) =>
      (['unanswered', 'late'] as const).map((fault) => requestFault(request, fault)),
    ),
    ...Array.from({ length: stepCount }, (_, at) => {
      const step = at + 1;
      // Short and long interruptions in turn.
      return [cut(step, step % 2 ? 0 : 60), leave(step)];
    }).flat(),
  ];
}
