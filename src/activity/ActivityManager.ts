import { packNumber } from '#config/packNumber';
import { PlayerManager } from '#data/PlayerManager';
import { BaseManager } from '#framework/classes/BaseManager';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { TickManager, TickTokSecond } from '#framework/time/TickManager';
import type { GameActivityConfig } from '#net/SingleRoomState';
import { Socket } from '#net/Socket';
import { serverRoomEntered } from '#net/serverRoomEntered';
import type { EnActivityType } from '#schema/pb';
import { Activity } from './Activity';

/** Manages the event runs that the server lists, and dispatches events when they go online, start and end. */
@registerClass('ActivityManager')
export class ActivityManager extends BaseManager {
  /** The server's list of event runs. Already set at the login, before this manager is created. */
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

  /** Applies a new list from the server. Event runs that are missing in it are closed before new ones open. */
  applyList(): void {
    const listText = JSON.stringify(ActivityManager.data ?? []);
    if (listText === this.appliedListText) return;
    this.appliedListText = listText;
    this.checkStatus();
    const newRuns = (ActivityManager.data ?? []).map((entry) => Activity.from(entry));
    const isListed = ({ id }: Activity) => newRuns.some((run) => run.id === id);
    const removedRuns = this.activities.filter((run) => !isListed(run));
    this.activities = this.activities.filter(isListed);
    for (const run of removedRuns) this.dispatchChanges(run, false, false);
    this.activities = newRuns;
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
    for (const run of this.activities) this.dispatchChanges(run, run.isOnline(), run.isOpenCanPlay());
  }

  private dispatchChanges(run: Activity, isOnline: boolean, isOpen: boolean): void {
    if (updateState(this.onlineStates, run.id, isOnline)) run.dispathOnlineEvent();
    if (updateState(this.openStates, run.id, isOpen)) run.dispathOpenEvent();
  }
}

function updateState(states: Map<number, boolean>, id: number, state: boolean): boolean {
  if ((states.get(id) ?? false) === state) return false;
  states.set(id, state);
  return true;
}

serverRoomEntered.attach('ActivityManager', ({ activityList }) => {
  ActivityManager.data = activityList;
});

// The server can also send a new list during the session.
Socket.stateSignal.subscribe((state) => {
  if (!state?.activityList) return;
  ActivityManager.data = state.activityList;
  Entry.findManager(ActivityManager)?.applyList();
});
