import type { Message } from '@bufbuild/protobuf';
import type { ClaimResult } from '#common/rewards/serverRewards';
import { isMe } from '#data/isMe';
import { PlayerManager } from '#data/PlayerManager';
import { Logger } from '#framework/Logger';
import { TimerManager } from '#framework/TimerManager';
import { withTimeout } from '#framework/withTimeout';
import { EnErrorCode } from '#schema/apiMsg';
import type { RankEntry } from '#schema/pb';
import type { BaseActivityController } from '../BaseActivityController';

/** 'over': finished, and what it has brought is not fetched yet. Events that leave a match in 'playing' do without it. */
export type MatchState = 'away' | 'searching' | 'playing' | 'over';

/** The match in the save; each event has names and numbers of its own for it. */
export interface MatchRecord<Prize extends Message = Message> {
  state: MatchState;
  /** As the server counts: the level of a race, or the number in the run. */
  readonly match: number;
  readonly score: number;
  /** From 1. */
  place: number;
  /** Another match than the present one: what belonged to that is forgotten. */
  begin(match: number): void;
  /** The prize is in the save; without an answer it came with that, earlier. */
  pay(prize?: Prize): void;
}

/**
 * What the server says of a match: 'none' when the player is not in it, and then perhaps in which one he is; 'away' when
 * he is in no match at all, and joins the next one when he wants to.
 */
export interface MatchUpdate {
  readonly state: 'none' | 'away' | 'searching' | 'playing';
  readonly match?: number;
  /** The best first. */
  readonly players?: readonly RankEntry[];
}

/** Speaks the messages of one event. An answer that did not come, or says nothing of the match, is `undefined`. */
export interface MatchRequests<Prize extends Message = Message> {
  join(match: number): Promise<MatchUpdate | undefined>;
  search(match: number): Promise<MatchUpdate | undefined>;
  look(match: number): Promise<MatchUpdate | undefined>;
  claim(match: number, place: number): Promise<ClaimResult<Prize>>;
}

export interface MatchRules<Prize extends Message = Message> {
  readonly event: Pick<BaseActivityController, 'isPlayable' | 'isActivityOnline'>;
  readonly record: MatchRecord<Prize>;
  readonly desk: MatchRequests<Prize>;
  /** Seconds until the first search, by how many each further one waits longer, and the longest wait. */
  readonly waits: {
    readonly first: number;
    readonly step: number;
    readonly most: number;
    /** The next match is searched for with the wait that this one has come to. */
    readonly stay?: true;
  };
  /** Seconds between two looks at the others. */
  readonly look: number;
  /** The list of players is new. */
  onLook?(): void;
}

/** So often a join that the server refuses is tried again, in the match that it names. */
const AGAIN = 3;
/** Milliseconds for which a winner waits for his place. */
const PATIENCE = 8000;

/**
 * The player's side of a live event's match: joins, searches, looks at the others, fetches the prize. Scores reach the
 * server in the save. Only an answer changes anything; one that is late or lost does no harm.
 */
export class EventMatch<Prize extends Message = Message> {
  /** Points that the server had not heard of at the last look. */
  unreportedPoints = 0;
  private list: { readonly match: number; readonly players: readonly RankEntry[] } | undefined;
  private timer = 0;
  private wait: number;
  private waited = 0;
  private sinceLook = Number.POSITIVE_INFINITY;
  private searches = 0;
  private looks = 0;
  private joining: Promise<boolean> | undefined;
  private claiming: Promise<ClaimResult<Prize>> | undefined;

  constructor(private readonly rules: MatchRules<Prize>) {
    this.wait = rules.waits.first;
  }

  /** As they were last seen in this match, the player with what he has now. */
  get players(): readonly RankEntry[] {
    return this.list?.match === this.rules.record.match ? this.list.players : [];
  }

  /** With the game, and whenever the event opens; it bears repetition. */
  start(): void {
    this.timer ||= TimerManager.instance?.loopCall(1, 1, () => this.tick()) ?? 0;
  }

  stop(): void {
    TimerManager.instance?.cancel(this.timer);
    this.timer = 0;
  }

  /** True when the player takes part now. Asked twice it is one join; in a match, or before its prize, it does nothing. */
  join(): Promise<boolean> {
    this.joining ??= this.tryToJoin().finally(() => {
      this.joining = undefined;
    });
    return this.joining;
  }

  /** False when there is no news of the others. */
  async look(): Promise<boolean> {
    const { desk, record } = this.rules;
    const { match } = record;
    const look = ++this.looks;
    this.sinceLook = 0;
    const news = await desk.look(match);
    if (!news || look !== this.looks || record.match !== match || isFree(record)) return false;
    if (news.state === 'none') {
      this.enter({ ...news, state: 'searching' });
      await this.join();
    } else if (news.state === 'away') this.enter(news);
    if (!news.players) return false;
    const { score } = record;
    this.unreportedPoints = Math.max(0, score - (news.players.find(isMe)?.value ?? score));
    this.sortPlayers(news.players);
    this.rules.onLook?.();
    return true;
  }

  /** Orders the players anew after the own score has changed; the server hears of it with the next save. */
  sortPlayers(seen = this.players): void {
    const { record } = this.rules;
    const players = seen
      .map((player) => (isMe(player) ? { ...player, value: Math.max(player.value, record.score) } : player))
      .sort((a, b) => b.value - a.value)
      .map((player, i) => ({ ...player, rankId: i + 1 }));
    this.list = { match: record.match, players };
    const place = players.findIndex(isMe) + 1;
    if (place) record.place = place;
  }

  /** The goal is reached. Ends when the server has heard of it and told the place, or when the player has waited enough. */
  async onFinished(): Promise<void> {
    const told = PlayerManager.upload().then(() => this.look());
    try {
      await withTimeout(told, PATIENCE, 'The place did not come in time.');
    } catch (error) {
      Logger.warn('A finished match is shown as this game knows it.', error);
    }
  }

  /** One claim at a time. What was paid before counts as paid, for the goods came with the save. */
  claim(): Promise<ClaimResult<Prize>> {
    this.claiming ??= this.fetchPrize().finally(() => {
      this.claiming = undefined;
    });
    return this.claiming;
  }

  private tick(): void {
    const { event, look, record, waits } = this.rules;
    if (!event.isActivityOnline) return;
    this.sinceLook++;
    if (record.state === 'playing' && this.sinceLook >= look) void this.look();
    if (record.state !== 'searching' || !event.isPlayable) {
      this.waited = 0;
      if (!waits.stay) this.wait = waits.first;
    } else if (!this.joining && ++this.waited >= this.wait) {
      this.waited = 0;
      this.wait = Math.min(this.wait + waits.step, waits.most);
      void this.search();
    }
  }

  /** Asks now, not only when the wait is over. */
  async search(): Promise<void> {
    const { desk, record } = this.rules;
    const search = ++this.searches;
    const news = await desk.search(record.match);
    if (!news || search !== this.searches) return;
    this.hear(news);
    if (news.state === 'none') await this.join();
  }

  private async tryToJoin(): Promise<boolean> {
    const { desk, event, record } = this.rules;
    // The server reads in it that the last match is over.
    if (!event.isPlayable || !isFree(record) || !(await PlayerManager.upload())) return false;
    for (let tries = 0; tries <= AGAIN && event.isPlayable && isFree(record); tries++) {
      this.searches++;
      // A join whose answer got lost is found by a search.
      const news = (await desk.join(record.match)) ?? (await desk.search(record.match));
      if (!news) return false;
      this.hear(news);
      if (news.state === 'searching' || news.state === 'playing') return true;
    }
    return false;
  }

  /** Nobody is taken out of a match that runs, or from a prize that waits, unless the server names another match. */
  private hear(news: MatchUpdate): void {
    if (isFree(this.rules.record) || this.isOther(news)) this.enter(news);
  }

  private enter(news: MatchUpdate): void {
    const { record } = this.rules;
    if (news.match !== undefined && this.isOther(news)) record.begin(news.match);
    if (news.state === 'none') return;
    if (news.state === 'playing') this.sinceLook = Number.POSITIVE_INFINITY;
    record.state = news.state;
    PlayerManager.sync();
  }

  private isOther({ match = this.rules.record.match }: MatchUpdate): boolean {
    return match !== this.rules.record.match;
  }

  private async fetchPrize(): Promise<ClaimResult<Prize>> {
    const { desk, record } = this.rules;
    const { match, place } = record;
    const claim = await desk.claim(match, place);
    const isPaid = claim.outcome === 'refused' && claim.code === EnErrorCode.CODE_GOT_REWARD;
    if (record.match === match && (isPaid || claim.outcome === 'granted')) {
      record.pay(claim.outcome === 'granted' ? claim.content : undefined);
      PlayerManager.sync();
    } else if (claim.outcome === 'refused') await this.look();
    return claim;
  }
}

const isFree = ({ state }: MatchRecord): boolean => state === 'away' || state === 'searching';
