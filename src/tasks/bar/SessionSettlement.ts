/*
 * Looks up the timed session of the bar's board in a table and, once that session needs settling,
 * opens a shared result window for it. Each check reads the current state from the event's
 * controller, and nothing is remembered between checks. When the window reports back, the points
 * are tracked, the side cells are refreshed and the player data is synced.
 */
import { BoardController } from '#board/registry/BoardController';
import type { BaseConfigModel } from '#config/BaseConfigModel';
import { ChefLimitedRewardModel, StagerewardModel } from '#config/generated/models';
import { PlayerManager } from '#data/PlayerManager';
import { BoardType } from '#framework/BoardType';
import { Entry } from '#framework/Entry';
import { ViewManager } from '#framework/views/ViewManager';
import { TaskRewardType } from '../TaskInterface';
import type { Bar } from './Bar';
import type { SideCells } from './SideCells';

interface SessionData {
  /** Orders were completed, and the session is over. */
  needSettle(): boolean;
  readonly rewardDatas: readonly { readonly type: TaskRewardType; readonly count: number }[];
}

interface SessionEvent {
  readonly isActivityOnline: boolean;
  readonly workshopData?: SessionData;
  readonly userChefData?: { readonly limitedTaskData?: SessionData };
  trackTaskFinish(count: number, result: unknown): void;
}

interface SettleWindow {
  configs: readonly BaseConfigModel[];
  settleData: SessionData | undefined;
  readonly isViewVisible: boolean;
  showView(closed: (result: unknown) => void): void;
}

/**
 * What differs between the boards. `data` and `rewards` are functions, so that both are read anew
 * at each check and not when the table is built.
 */
interface Session {
  readonly controller: string;
  data(event: SessionEvent): SessionData | undefined;
  rewards(): readonly BaseConfigModel[];
  readonly points: TaskRewardType;
  readonly waitCell: string;
  readonly entrance: string;
}

/** The events whose orders come in timed sessions, by the board on which they do. */
const SESSIONS: Readonly<Partial<Record<BoardType, Session>>> = {
  [BoardType.MAIN]: {
    controller: 'WorkshopController',
    data: (event) => event.workshopData,
    rewards: () => StagerewardModel.modelsArray,
    points: TaskRewardType.WorkshopPassValue,
    waitCell: 'WorkshopTaskWaitView',
    entrance: 'WorkshopEntrance',
  },
  [BoardType.CHEF]: {
    controller: 'ChefController',
    data: (event) => event.userChefData?.limitedTaskData,
    rewards: () => ChefLimitedRewardModel.modelsArray,
    points: TaskRewardType.ChefPassValue,
    waitCell: 'ChefLimitedOrderTaskWait',
    entrance: 'ChefEntrance',
  },
};

/** Shows what a timed session of orders has brought, once it is over. The order bar owns it. */
export class SessionSettlement {
  constructor(
    private readonly bar: Bar,
    private readonly side: SideCells,
  ) {}

  /** Waits for popups to go, unless forced: the bar asks again whenever a view has closed. */
  check(force = false): void {
    const session = SESSIONS[this.bar.boardType];
    if (!session) return;
    const event = Entry.getController<SessionEvent>(session.controller);
    const data = event && session.data(event);
    if (!event?.isActivityOnline || !data?.needSettle()) return;
    // `force` skips only the popup test. The player must still be on a board and the bar must
    // still be valid.
    if ((!force && isPopupUp()) || !BoardController.inBoard() || !this.bar.isValid()) return;
    const settling = Entry.getController<SettleWindow>('WorkshopSettleViewController');
    // A repeated check, even a forced one, must not replace the contents of a window that is
    // already showing.
    if (!settling || settling.isViewVisible) return;
    settling.configs = session.rewards();
    settling.settleData = data;
    settling.showView((result) => {
      // Takes the first entry of the session's points type. Entries of 5 for another type and 30
      // for this one give 30; without a matching entry the count is 0.
      const points = data.rewardDatas.find(({ type }) => type === session.points)?.count ?? 0;
      event.trackTaskFinish(points, result);
      void this.side.refresh().then(() => {
        this.side.call(session.waitCell, 'tryStartPrepareCountdown');
        this.side.call(session.entrance, 'tryAutoShowPassCard');
      });
      // Runs without waiting for the refresh started above.
      PlayerManager.sync();
    });
  }
}

function isPopupUp(): boolean {
  const views = Entry.getManager(ViewManager);
  // Without a view manager, this counts as no popup.
  return Boolean(views && (views.showingMaskCount > 0 || views.hadViewOpening));
}
