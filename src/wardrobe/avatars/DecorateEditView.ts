/*
 * Builds the window in which the player changes avatar, frame and card. A single card at the top
 * is handed to the three pickers, so their previews are drawn on the same card. A tap on a tab
 * arrives as an index, which shows the picker at that position in `PICKERS` and hides the others.
 */
import { registerClass } from '#framework/classes/registry';
import { BaseView } from '#framework/views/BaseView';
import { SelectGroup } from '#framework/widgets/SelectGroup';
import { AnalyticsSpot } from '#platform/analytics/AnalyticsSpot';
import { SDKManager } from '#platform/SDKManager';
import type { BaseDecorateSelectView } from './BaseDecorateSelectView';
import { DecorateCardView } from './DecorateCardView';
import { AvatarFrameSelectView, AvatarSelectView, UserCardSelectView } from './pickers';

/** Nodes and classes of the tabs, in the order of the tabs. */
const PICKERS = [
  ['avatar_view', AvatarSelectView],
  ['avatar_frame_view', AvatarFrameSelectView],
  ['user_card_view', UserCardSelectView],
] as const;

/** The window for the player's avatar, frame and card. The card at the top shows the selection. */
@registerClass('DecorateEditView')
export class DecorateEditView extends BaseView<'gameassets/function/prefab/decorate/decorate_edit_view'> {
  private pickers: readonly BaseDecorateSelectView[] = [];

  override onInit(): void {
    const card = new DecorateCardView(this);
    const place = this.getNodeWithName('decorate_card');
    if (place) card.bindNode(place);
    this.pickers = PICKERS.map(([name, Picker]) => {
      // Each picker gets the shared card in its constructor, before its own node is bound.
      const picker = new Picker(this, card);
      const node = this.getNodeWithName(name);
      if (node) picker.bindNode(node);
      return picker;
    });
    const { tabs } = this;
    if (tabs) tabs.selectIndexChanged = (_, index) => this.select(index);
  }

  override onOpen(): void {
    if (this.tabs) this.tabs.selectedIndex = 0;
    // Called directly, so that the first picker is shown and updated without relying on the tab
    // group to report the new index.
    this.select(0);
    SDKManager.Analytics.trackEvent(AnalyticsSpot.DecorateJoin).flush();
  }

  private get tabs(): SelectGroup | undefined {
    return this.getComponentWithName('tab_group', SelectGroup);
  }

  private select(tab: number): void {
    this.pickers.forEach((picker, index) => {
      if (index === tab) picker.show();
      else picker.hide();
    });
    // Only the picker that is now visible is updated. The others catch up when their tab is
    // selected.
    this.pickers[tab]?.updateView();
  }
}
