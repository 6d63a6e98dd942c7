import type { MatchRecord, MatchState } from '#activity/match/EventMatch';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import type { NsReceiveCandyAdventureReward as Prize } from '#schema/pb';
import { CandyMatchData, CandyMatchState as Saved } from './CandyMatchData';

const STATES: Readonly<Record<MatchState, Saved>> = {
  away: Saved.WAITING,
  searching: Saved.SEARCHING,
  playing: Saved.MATCHING,
  over: Saved.END,
};
const NAMES = Object.keys(STATES) as MatchState[];

/** The saved data of the match, in the form that `EventMatch` needs. */
export class SavedTown implements MatchRecord<Prize> {
  constructor(
    private readonly record: () => CandyMatchData | undefined,
    /** Called when the data of the previous match has been reset. */
    private readonly onMatchChange: () => void,
  ) {}

  get state(): MatchState {
    return NAMES.find((name) => STATES[name] === this.data.matchState) ?? 'away';
  }

  set state(state: MatchState) {
    this.data.matchState = STATES[state];
    Entry.getManager(EventManager)?.dispatchEvent(EventName.CANDY_MATCH_STATE_CHANGE, STATES[state]);
  }

  get match(): number {
    return this.data.rewardCnt;
  }

  get score(): number {
    return this.data.currentBuild;
  }

  get place(): number {
    return this.data.rankId;
  }

  set place(place: number) {
    this.data.rankId = place;
  }

  begin(match: number): void {
    this.data.rewardCnt = match;
    this.data.resetStartClearData();
    this.onMatchChange();
  }

  /** Ends the match after its reward was claimed. Counts it as finished only if the player has reached the last building. */
  markClaimed(prize?: Prize): void {
    const { data } = this;
    if (prize && data.hasReachedEnd) {
      data.rewardCnt++;
      data.rankidList.push(data.rankId);
    }
    data.resetStartClearData();
    this.onMatchChange();
    this.state = 'away';
  }

  private get data(): CandyMatchData {
    return this.record() ?? new CandyMatchData();
  }
}

declare module '#framework/hooks/EventPayloads' {
  interface EventPayloads {
    [EventName.CANDY_MATCH_STATE_CHANGE]: Saved;
  }
}
