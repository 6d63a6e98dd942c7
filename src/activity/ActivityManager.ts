import { packNumber } from '#config/packNumber';
import { PlayerManager } from '#data/PlayerManager';
import { BaseManager } from '#framework/classes/BaseManager';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { TickManager, TickTokSecond } from '#framework/time/TickManager';
import type { GameActivityConfig, SingleRoomState } from '#net/SingleRoomState';
import { Socket } from '#net/Socket';
import { serverRoomEntered } from '#net/serverRoomEntered';
import type { EnActivityType } from '#schema/pb';
import { Activity } from './Activity';

/** Manages the event runs that the server lists, and dispatches events when they go online, start and end. */
@registerClass('ActivityManager')
export class ActivityManager extends BaseManager {
  /** The server's list of event runs. Set at the login, before this manager is created. undefined until it is known. */
  static data: readonly GameActivityConfig[] | undefined;
  private activities: readonly Activity[] = [];
  private readonly onlineStates = new Map<number, boolean>();
  private readonly openStates = new Map<number, boolean>();
  private appliedListText = '';

  override onInit(): void {
    this.appliedListText = JSON.stringify(ActivityManager.data ?? []);
    this.activities = (ActivityManager.data ?? []).map((entry) => Activity.from(entry));
    for (const run of this.activities) {
      this.onlineStates.set(run.id, run.isOnline());
      this.openStates.set(run.id, run.isOpenCanPlay());
    }
    TickManager.registerTickTokListener(TickTokSecond.S, this.checkStatus, this);
  }

  /**
   * Applies a new list from the server. An event run that is missing in it continues until its end, because the list can
   * be incomplete for a moment. Only a new event run of the same type replaces it earlier.
   */
  applyList(): void {
    const listText = JSON.stringify(ActivityManager.data ?? []);
    if (listText === this.appliedListText) return;
    this.appliedListText = listText;
    this.checkStatus();
    const listedRuns = (ActivityManager.data ?? []).map((entry) => Activity.from(entry));
    const newRuns = listedRuns.filter(({ id }) => !this.getActivityById(String(id)));
    this.removeMissing(({ type }) => newRuns.some((run) => run.type === type));
    this.activities = [...this.activities.filter(isMissing), ...listedRuns];
    this.checkStatus();
  }

  getAllActivities(): readonly Activity[] {
    return this.activities;
  }

  getActivityById(id: string): Activity | undefined {
    return this.activities.find((run) => String(run.id) === id);
  }

  /** The first event run of this type in the list, even if it has ended. */
  getActivityByType(type: EnActivityType): Activity | undefined {
    return this.activities.find((run) => run.type === type);
  }

  getActivitiesByType(type: EnActivityType): readonly Activity[] {
    return this.activities.filter((run) => run.type === type);
  }

  getOnlineActivityByType(type: EnActivityType): Activity | undefined {
    return this.activities.find((run) => run.type === type && run.isOnline());
  }

  isActivityOnline(type: EnActivityType): boolean {
    return this.getActivityByType(type)?.isOnline() ?? false;
  }

  isActivityOpen(type: EnActivityType): boolean {
    return this.getActivityByType(type)?.isOpenCanPlay() ?? false;
  }

  /** True if the player's level is at least `eventLevel`. `_type` is ignored. */
  checkLevelIsOk(_type?: EnActivityType): boolean {
    return (PlayerManager.instance?.userData.playerData.level ?? 1) >= packNumber('eventLevel');
  }

  private checkStatus(): void {
    this.removeMissing((run) => run.isOver('endOfShow'));
    for (const run of this.activities) this.dispatchChanges(run, run.isOnline(), run.isOpenCanPlay());
  }

  /** Removes event runs that the server no longer lists, if `condition` is true. Then dispatches that they are closed. */
  private removeMissing(condition: (run: Activity) => boolean): void {
    const removedRuns = this.activities.filter((run) => isMissing(run) && condition(run));
    this.activities = this.activities.filter((run) => !removedRuns.includes(run));
    for (const run of removedRuns) this.dispatchChanges(run, false, false);
  }

  private dispatchChanges(run: Activity, isOnline: boolean, isOpen: boolean): void {
    if (updateState(this.onlineStates, run.id, isOnline)) run.dispathOnlineEvent();
    if (updateState(this.openStates, run.id, isOpen)) run.dispathOpenEvent();
  }
}

/** True if the server's latest list does not contain this event run. */
const isMissing = ({ id }: Activity): boolean =>
  !ActivityManager.data?.some(({ activityId }) => Number(activityId) === id);

function updateState(states: Map<number, boolean>, id: number, state: boolean): boolean {
  if ((states.get(id) ?? false) === state) return false;
  states.set(id, state);
  return true;
}

/** Ignores an empty list. After a login, the server may not have filled it yet. */
function readList({ activityList }: SingleRoomState): void {
  if (activityList?.length) ActivityManager.data = activityList;
}

serverRoomEntered.attach('ActivityManager', readList);

// The server can also send a new list during the session.
Socket.stateSignal.subscribe((state) => {
  if (!state) return;
  readList(state);
  Entry.findManager(ActivityManager)?.applyList();
});
