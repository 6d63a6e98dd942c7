import { RedDotType } from '#common/redDots/RedDotType';
import { refreshRedDots } from '#common/redDots/refreshRedDots';
import { instantiate } from '#engine/prefab/instantiate';
import { EventName } from '#framework/constants/GameEnum';
import { trackEvent } from '#framework/hooks/trackEvent';
import { Logger } from '#framework/host/Logger';
import { TipsManager } from '#framework/views/TipsManager';
import { SelectGroup } from '#framework/widgets/SelectGroup';
import { WxGameClubType } from '#platform/PlatformEnum';
import { PlatformManager } from '#platform/PlatformManager';
import type { InviteView } from '../../invite/InviteView';
import type { CircleTaskController } from './CircleTaskController';
import { CircleTaskItem } from './CircleTaskItem';

/** Keys of the texts that explain an error to the player, by error code. */
const REASON_TEXTS: Readonly<Record<string, string>> = {
  '-999': 'club_not_allowed',
  '-1000': 'club_privacy_refused',
};
const OTHER_REASON_TEXT = 'club_too_often';

/**
 * The tab of the game club in the window for inviting friends. An invisible button of WeChat lies over "go_circle_btn"
 * and opens the club.
 */
export class ClubTab {
  private items: readonly CircleTaskItem[] = [];
  private isChosen = false;
  /** If true, the data of the game club is not requested again until the game is resumed. */
  private isRead = false;

  constructor(
    private readonly view: InviteView,
    private readonly club: CircleTaskController,
  ) {
    view.addClickEventListenerByName('circle_btn', () => this.selectTab(true));
    view.addClickEventListenerByName('invite_btn', () => this.selectTab(false));
    view.addClickEventListenerByName('go_circle_btn', () => view.viewController?.hideView());
    view.addEventListener(EventName.ON_SHOW_CALL, () => {
      this.isRead = false;
      if (this.isChosen && view.isActive()) void this.loadData();
    });
  }

  /**
   * Called when the window opens. Selects the tab of the game club or of the invitations.
   * `invitation` tells whether an invitation reward can be claimed, and whether all of them were claimed.
   */
  open(invitation: { readonly canReward: boolean; readonly isOver: boolean }): void {
    const isOffered = this.club.canShowView();
    this.view.setNodeActive('tab_line', isOffered && !invitation.isOver);
    if (isOffered) trackEvent('GameCircleOpen', { open_type: 2, group_id: this.club.cricleTaskData?.groupId || '0' });
    this.selectTab(isOffered && (invitation.isOver || !invitation.canReward || this.club.canReward()));
  }

  /** Called when the opening animation has ended. Only now WeChat's button gets the right position. */
  showPlatformButton(): void {
    this.updatePlatformButton(this.isChosen);
  }

  close(): void {
    this.updatePlatformButton(false);
  }

  private selectTab(isClub: boolean): void {
    this.isChosen = isClub;
    const { view } = this;
    const tabs = view.getComponentWithName('tabs', SelectGroup);
    if (tabs) tabs.selectedIndex = isClub ? 1 : 0;
    for (const name of ['task_tag', 'go_circle_btn'] as const) view.setNodeActive(name, isClub);
    for (const name of ['invite_tag', 'share_btn'] as const) view.setNodeActive(name, !isClub);
    this.updatePlatformButton(isClub);
    if (!isClub) return;
    if (this.items.length === 0) this.items = this.makeItems();
    for (const item of this.items) item.refresh();
    void this.loadData();
  }

  private makeItems(): readonly CircleTaskItem[] {
    const { view, club } = this;
    const list = view.getNodeWithName('circle_content');
    return club.getShowModels().flatMap((row) => {
      const isBig = row.TaskType === WxGameClubType.JoinTime;
      const template = view.getPrefabWithName(isBig ? 'circle_task_item_big' : 'circle_task_item');
      if (!template || !list) return [];
      const node = instantiate(template);
      list.addChild(node);
      return [new CircleTaskItem(view, club, row, (isOpen) => this.updatePlatformButton(!isOpen), node)];
    });
  }

  private async loadData(): Promise<void> {
    if (this.isRead) return;
    this.isRead = true;
    this.view.setNodeActive('loading', true);
    try {
      await this.club.getGameClubData();
    } catch (error) {
      Logger.info("Can't get the data of the game club.", error);
      const code = typeof error === 'number' ? error : (error as { readonly errCode?: number }).errCode;
      const reason = REASON_TEXTS[String(code)];
      this.isRead = reason !== undefined;
      TipsManager.instance?.show(reason ?? OTHER_REASON_TEXT);
    }
    if (!this.view.isValid()) return;
    this.view.setNodeActive('loading', false);
    for (const item of this.items) item.refresh();
    refreshRedDots(RedDotType.Invite, RedDotType.GameClubTask);
  }

  private updatePlatformButton(isOpen: boolean): void {
    const { platform } = PlatformManager.instance;
    const button = this.view.getNodeWithName('go_circle_btn');
    if (isOpen && this.view.isActive() && button && platform?.createGameClubBtn(button))
      platform.enableGameClubBtn(button);
    else platform?.disableGameClubBtn();
  }
}
