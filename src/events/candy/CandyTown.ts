import type { BaseActivityController } from '#activity/BaseActivityController';
import { EventMatch } from '#activity/match/EventMatch';
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { ActivityRankRewardModel } from '#config/generated/models';
import { GetType } from '#data/enums/GetType';
import { isMe } from '#data/isMe';
import { PlayerManager } from '#data/PlayerManager';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import { trackEvent } from '#framework/hooks/trackEvent';
import { nameOf } from '#rank/common/RankedPlayer';
import { EnErrorCode } from '#schema/apiMsg';
import { EnActivityType, type NsReceiveCandyAdventureReward as Prize, type RewardItem } from '#schema/pb';
import { type CandyMatchData, LAST_BUILDING } from './CandyMatchData';
import { SavedTown } from './SavedTown';
import { type Building, shownTownStore, type TownState } from './shownTownStore';
import { TownRequests } from './TownRequests';

/** 'taken' means that the reward is no longer available. */
export type ExchangeResult = 'done' | 'taken' | 'failed';

interface Rules extends BaseActivityController {
  readonly record: CandyMatchData | undefined;
  minusCandy(candies: number): boolean;
  setCandies(candies: number): void;
}

const bundle = FunctionsUtils.convertConfigPropsToPbDatas;

/**
 * A match of four players in the candy town. The player spends candies to drive to the seven buildings. Each building
 * except the last has a free reward, and a big reward that only one player can get.
 */
export class CandyTown {
  /** Number of the building that the player has just reached. 0 after its free reward was shown. */
  justReached = 0;
  private buildings: readonly Building[] = [];
  private readonly colors = new Map<string, number>();
  private readonly saved: SavedTown;
  private readonly requests: TownRequests;
  private readonly match: EventMatch<Prize>;

  constructor(private readonly rules: Rules) {
    const record = new SavedTown(
      () => rules.record,
      () => this.clearMatchData(),
    );
    this.saved = record;
    this.requests = new TownRequests({
      runId: () => String(rules.activity?.id ?? ''),
      onBuildings: (match, buildings) => {
        if (match === record.match && !this.isAway) this.setBuildings(buildings);
      },
      onCandies: (candies) => rules.setCandies(candies),
      onNotJoined: () => {
        if (record.state === 'searching') record.state = 'away';
      },
    });
    this.match = new EventMatch({
      event: {
        get isPlayable() {
          return rules.isPlayable;
        },
        // False after the end of play, so that the timer of `EventMatch` sends no more requests. After that, `windUp()`
        // loads the match.
        get isActivityOnline() {
          return rules.isActivityOpen;
        },
      },
      record,
      requests: this.requests,
      waits: { first: 0, step: 9, most: 30, keepsIncrease: true },
      updateIntervalSeconds: 60,
      onMatchUpdate: () => this.notifyChange(),
    });
  }

  /**
   * The buildings and players of the match, as last sent by the server, but with the player's latest progress. Before
   * the first response, they come from the data that was stored at the last visit.
   */
  get matchRoomData(): TownState {
    const list = this.list;
    if (!this.match.players.length) {
      const seen = shownTownStore.read().rankList;
      return {
        list,
        rankList: seen.map((player) => (isMe(player) ? { ...player, value: this.currentBuilding } : player)),
      };
    }
    const rankList = this.match.players.map((player) => ({
      rankId: player.rankId,
      userId: player.userId,
      userName: nameOf(player),
      value: player.value,
      color: this.colorOf(player.userId),
      flag: list.filter(({ occupyUser }) => occupyUser === player.userId).length,
    }));
    return { list, rankList };
  }

  /** Number of the building that the player has reached. 0 before the first one. */
  get currentBuilding(): number {
    return this.saved.score;
  }

  /** True if the player has reached the last building and has not claimed the reward yet. */
  get isFinished(): boolean {
    return this.saved.state === 'over' || (this.isPlaying && this.currentBuilding >= LAST_BUILDING);
  }

  /** The player's place in the match, starting at 1. */
  get place(): number {
    return this.saved.place;
  }

  get isPlaying(): boolean {
    return this.saved.state === 'playing';
  }

  /** True if the player got the free reward of this building in this match. */
  hasFreeGift(roomId: number): boolean {
    return this.rules.record?.receivedFreeId.includes(roomId) ?? false;
  }

  /** The building after the current one. undefined at the last one, or if the buildings are not loaded. */
  get nextBuilding(): Building | undefined {
    return this.building(this.currentBuilding + 1);
  }

  building(roomId: number): Building | undefined {
    return this.list.find((each) => each.roomId === roomId);
  }

  start(): void {
    this.match.start();
  }

  /** True if the player is in no match, and no match is being searched for. */
  get isAway(): boolean {
    return this.saved.state === 'away';
  }

  /** Joins a match. Resolves to true if the server has accepted the player. */
  async joinMatch(): Promise<boolean> {
    return this.isAway && (await this.match.join());
  }

  /** Requests the players of the match. Resolves to false if no new list arrives. */
  refreshMathData(): Promise<boolean> {
    return this.match.updatePlayers();
  }

  /**
   * Moves the player to the next building and grants its free reward, if there is one. Returns undefined if the player
   * can't move, such as with too few candies.
   */
  forward(): Building | undefined {
    const { nextBuilding: building, saved } = this;
    const { record } = this.rules;
    if (!building || !record || saved.state !== 'playing' || !this.rules.isPlayable) return undefined;
    if (!this.rules.minusCandy(building.arriveCost)) return undefined;
    record.currentBuild = building.roomId;
    this.justReached = building.roomId;
    record.receivedFreeId.push(building.roomId);
    FunctionsUtils.takePbRewards(bundle(building.freeReward), GetType.Candy);
    this.match.sortPlayers();
    if (building.roomId >= LAST_BUILDING) saved.state = 'over';
    PlayerManager.sync();
    return building;
  }

  /** Called when the player has reached the last building. Loads the player's place from the server. */
  requestPlace(): Promise<void> {
    return this.match.onFinished();
  }

  /** Exchanges candies for the big reward of a building. The player gets it together with the rewards of the match. */
  async occupyRoom(roomId: number): Promise<ExchangeResult> {
    const claim = await this.requests.exchange(roomId);
    if (claim.outcome === 'granted') {
      const occupyUser = PlayerManager.instance?.userData.userId ?? '';
      this.setBuildings(this.list.map((each) => (each.roomId === roomId ? { ...each, occupyUser } : each)));
      PlayerManager.sync();
      trackEvent('candytown_exchange', { candy_reward_id: this.building(roomId)?.bigReward ?? '' });
      this.notifyChange();
      return 'done';
    }
    if (claim.outcome === 'refused' && claim.code !== EnErrorCode.CODE_CANDY_ADVENTURE_IS_OCCUPY) return 'failed';
    await this.refreshMathData();
    // The player can have bought it although the response was lost.
    if (this.building(roomId)?.occupyUser === PlayerManager.instance?.userData.userId) return 'done';
    return claim.outcome === 'refused' ? 'taken' : 'failed';
  }

  /** Claims the rewards of the match. Resolves to undefined if the server refuses or does not respond. */
  async takeReward(): Promise<readonly RewardItem[] | undefined> {
    const { isFinished, saved } = this;
    const rewards = [...this.getRankRewards(saved.place), ...this.getMyExchangeRewards()];
    const claim = await this.match.claim();
    if (claim.outcome === 'granted') {
      if (isFinished)
        trackEvent('candytown_finish', { candytown_ranking: String(saved.place), candy_left_number: this.candies });
      return FunctionsUtils.mergeRewardItems(rewards);
    }
    if (claim.outcome === 'refused') this.handleRefusal(claim.code);
    return undefined;
  }

  /**
   * Called after the end of play. Claims the rewards if the player has finished the match. Otherwise, grants the big
   * rewards that the player has exchanged candies for.
   */
  async windUp(): Promise<readonly RewardItem[]> {
    const { saved } = this;
    if (saved.state === 'playing' || saved.state === 'over') await this.refreshMathData();
    if (this.isFinished) {
      saved.state = 'over';
      const rewards = await this.takeReward();
      // After a refusal, the state is 'playing' if the match is not finished for the server.
      if (rewards || !this.isPlaying) return rewards ?? [];
    }
    return this.grantBoughtRewards();
  }

  /**
   * Grants the big rewards that the player has exchanged candies for in the last match, and ends the match. Sends no
   * request, because the server may have closed the match.
   */
  grantBoughtRewards(): readonly RewardItem[] {
    const rewards = this.getMyExchangeRewards();
    if (!rewards.length) return [];
    this.saved.markClaimed();
    FunctionsUtils.takePbRewards(rewards, GetType.Candy);
    PlayerManager.sync();
    return rewards;
  }

  getRankRewards(place: number): readonly RewardItem[] {
    const row = ActivityRankRewardModel.modelsArray.find(
      ({ activityType, highestRank }) => activityType === EnActivityType.ACTIVITY_TYPE_CANDY && highestRank === place,
    );
    return bundle(row?.propsId ?? '');
  }

  /** Returns the big rewards of this match that the player has exchanged candies for. */
  getMyExchangeRewards(): readonly RewardItem[] {
    return Object.values(this.notes?.townGifts ?? {}).flatMap(bundle);
  }

  clearMatchData(): void {
    this.buildings = [];
    if (this.notes) this.notes.townGifts = {};
    this.colors.clear();
    shownTownStore.clear();
  }

  /** Also saves the player's big rewards, because the game grants them if the server has closed the match. */
  private setBuildings(buildings: readonly Building[]): void {
    this.buildings = buildings;
    const own = buildings.filter(({ occupyUser }) => isMe({ userId: occupyUser }));
    const gifts = Object.fromEntries(own.map(({ roomId, bigReward }) => [roomId, bigReward]));
    if (this.notes) this.notes.townGifts = { ...this.notes.townGifts, ...gifts };
  }

  private get notes() {
    return PlayerManager.instance?.userResData.notes;
  }

  private get list(): readonly Building[] {
    return this.buildings.length ? this.buildings : shownTownStore.read().list;
  }

  private get candies(): number {
    return this.rules.record?.candyNum ?? 0;
  }

  private handleRefusal(code: number): void {
    const { saved } = this;
    if (code === EnErrorCode.CODE_INVALID_REWARD) saved.state = 'playing';
    if (code === EnErrorCode.CODE_ACTIVITY_MATCH) saved.state = 'searching';
    PlayerManager.sync();
  }

  /** Returns the number of a player's color: the same one as before, or the first unused one for a new player. */
  private colorOf(userId: string): number {
    const known =
      this.colors.get(userId) ?? shownTownStore.read().rankList.find((each) => each.userId === userId)?.color;
    const used = new Set(this.colors.values());
    const color = known ?? [1, 2, 3, 4].find((each) => !used.has(each)) ?? 1;
    this.colors.set(userId, color);
    return color;
  }

  private notifyChange(): void {
    Entry.getManager(EventManager)?.dispatchEvent(EventName.CANDY_DATA_CAHNGE);
  }
}
