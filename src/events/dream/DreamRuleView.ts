import { startGuide } from '#common/guides';
import { showRewards } from '#common/rewards/showRewards';
import { PlayerManager } from '#data/PlayerManager';
import { Label } from '#engine/components/Label';
import { ScrollView } from '#engine/components/ScrollView';
import { Sprite } from '#engine/components/Sprite';
import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { BaseView } from '#framework/views/BaseView';
import type { RewardItem } from '#schema/pb';
import { RewardManager } from '#shell/rewards/RewardManager';
import type { DreamActivityController } from './DreamActivityController';
import type { DreamWindowPage } from './DreamRuleViewController';

/**
 * Up to `MAX_SPREAD_CELLS` rewards fit in the list. If there are more, three and a half cells (`VISIBLE_CELLS_WIDTH`)
 * are visible, so that the player sees that the list can be scrolled.
 */
const [CELL_WIDTH, MAX_SPREAD_CELLS, VISIBLE_CELLS_WIDTH] = [100, 3, 350];

/**
 * The window at the start and at the end of the dream path. At the end, it grants the gifts that the player has
 * reached, but not received.
 */
@registerClass('DreamRuleView')
export class DreamRuleView extends BaseView<'remote/-activity/-dream/rule/prefab/dream_rule_view'> {
  private shownPage: DreamWindowPage | undefined;

  override onInit(): void {
    for (const name of ['start_btn', 'end_btn'] as const) {
      this.addClickEventListenerByName(name, () => this.viewController?.hideView());
    }
  }

  override onOpen(face: DreamWindowPage): void {
    this.shownPage = face;
    this.setNodeActive('start_view', face === 'start');
    this.setNodeActive('end_view', face === 'end');
    if (face === 'end') this.showRewardList(this.rules?.due.flatMap((node) => this.rules?.rewardsOf(node) ?? []) ?? []);
  }

  /** At the end of the event, grants the remaining gifts, no matter how the window was closed. */
  override onClose(): void {
    const { data } = this.rules ?? {};
    if (data) data.hadShowView = true;
    const rewards = this.shownPage === 'end' ? (this.rules?.settle() ?? []) : [];
    PlayerManager.sync();
    if (rewards.length) void showRewards(rewards);
    if (this.shownPage === 'start') startGuide('checkDreamActivityStartGuide');
  }

  private get rules(): DreamActivityController | undefined {
    return Entry.getController('DreamActivityController');
  }

  private showRewardList(rewards: readonly RewardItem[]): void {
    this.setNodeActive('reward_container', rewards.length > 0);
    const scroll = this.getComponentWithName('scroll_view', ScrollView);
    const { content } = scroll ?? {};
    const template = this.getPrefabWithName('dream_rule_reward');
    if (!scroll || !content || !template) return;
    for (const old of [...content.children]) old.destroy();
    const { width } = scroll.node;
    const count = rewards.length;
    const gap =
      count > MAX_SPREAD_CELLS
        ? (width - VISIBLE_CELLS_WIDTH) / (MAX_SPREAD_CELLS + 1)
        : (width - CELL_WIDTH * count) / (count + 1);
    content.width = count > MAX_SPREAD_CELLS ? CELL_WIDTH * count + gap * (count + 1) : width;
    rewards.forEach((reward, i) => {
      const cell = instantiate(template);
      content.addChild(cell);
      cell.position = { x: gap * (i + 1) + cell.width * (i + 0.5), y: 0 };
      fill(cell, reward);
    });
    void scroll.scrollTo({ x: 0 });
  }
}

function fill(cell: Node, reward: RewardItem): void {
  RewardManager.showReward(cell.child('icon')?.getComponent(Sprite), reward);
  const count = cell.child('count');
  const label = count?.getComponent(Label);
  if (!count || !label) return;
  count.active = reward.amount > 1;
  label.text = `x${reward.amount}`;
}
