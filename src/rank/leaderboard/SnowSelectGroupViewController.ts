import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/host/Logger';
import { BaseViewController } from '#framework/views/BaseViewController';
import { captureTouch } from '#framework/views/WindowRequests';
import { askServer, requestGrant } from '#net/askServer';
import { make } from '#schema/codec';
import {
  type EnActivityType,
  NcDefaultActivityRankGroupSchema,
  NcSelectActivityRankGroupSchema,
  NsDefaultActivityRankGroupSchema,
} from '#schema/pb';
import { GARDEN_COUNT } from './gardens';
import type { SnowRankViewController } from './SnowRankViewController';
import type { SnowSelectGroupView } from './SnowSelectGroupView';

/** Opens the window in which the player chooses a garden of a pass. */
@registerClass('SnowSelectGroupViewController')
export class SnowSelectGroupViewController extends BaseViewController<SnowSelectGroupView> {
  /** Called each time the window has closed. */
  popupComplete: (() => void) | undefined;

  get leaderboard(): SnowRankViewController | undefined {
    return Entry.getController('SnowRankViewController');
  }

  override viewDidDisappear(): void {
    this.popupComplete?.();
  }

  async showRankSelectView(activityType: EnActivityType): Promise<void> {
    const continueTouch = captureTouch();
    if (await this.leaderboard?.setPassRankData(activityType)) continueTouch(() => this.showView({ activityType }));
  }

  /** Returns the garden that the server proposes. If there is none, returns a random one. */
  async requestRankGroup(): Promise<number> {
    const request = make(NcDefaultActivityRankGroupSchema, { activityId: this.runId });
    try {
      const { group } = await askServer(request, NsDefaultActivityRankGroupSchema);
      if (group >= 1 && group <= GARDEN_COUNT) return group;
    } catch (error) {
      Logger.info('The server did not propose a garden.', error);
    }
    return Math.floor(Math.random() * GARDEN_COUNT) + 1;
  }

  /** Sends the chosen garden. Resolves to true if the server has accepted it. */
  async requestSelectGroup(group: number): Promise<boolean> {
    const request = make(NcSelectActivityRankGroupSchema, { activityId: this.runId, group });
    try {
      await requestGrant(request);
      return true;
    } catch (error) {
      Logger.warn(`The server did not accept garden ${group}.`, error);
      return false;
    }
  }

  private get runId(): string {
    return String(this.leaderboard?.activity?.id ?? '');
  }
}
