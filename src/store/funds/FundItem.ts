/*
 * Draws one row of a fund's page and passes taps on its claim button to the fund. The row keeps no
 * state of its own about claims or levels: `refresh` reads both from the fund and the row each
 * time, so it can be called again after a change. The row with index 0 is only the head of the
 * list and has neither level, rewards nor button.
 */
import { convertConfigPropsToPbDatas } from '#common/rewards/rewardLists';
import { LabelOutline } from '#engine/components/LabelOutline';
import { opacityOf } from '#engine/components/Opacity';
import { ProgressBar } from '#engine/components/ProgressBar';
import { Sprite } from '#engine/components/Sprite';
import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { tween } from '#engine/Tween';
import type { BaseView } from '#framework/views/BaseView';
import { ChildView } from '#framework/views/ChildView';
import { setLabelText } from '#framework/views/setLabelText';
import { paintButton } from '#framework/widgets/paintButton';
import { RewardManager } from '#shell/rewards/RewardManager';
import { type FundViewController, isReached } from './FundViewController';
import type { FundRow } from './fundRows';

const CLAIMED_OPACITY = 180;
const LEVEL_STYLES = {
  reached: { plate: 'text_bg01', outline: 0xda6909 },
  later: { plate: 'text_bg02', outline: 0x2388a4 },
} as const;

/** One row of a fund's page, with the rewards for one player level. */
export class FundItem extends ChildView<'remote/-views/lifelongfund/item'> {
  private readonly rewards: Node[] = [];

  constructor(
    parent: BaseView,
    private readonly fund: FundViewController,
    readonly row: FundRow,
    private readonly index: number,
    private readonly frameOf: (name: string) => Sprite['spriteFrame'],
    private readonly claimed: () => void,
  ) {
    super(parent);
  }

  override onInit(): void {
    const { row } = this;
    const first = this.index === 0;
    for (const name of ['first_layer', 'gou'] as const) this.setNodeActive(name, first);
    for (const name of ['progress', 'other_layer', 'level', 'bx_speed_textbg01'] as const) {
      this.setNodeActive(name, !first);
    }
    this.setText('level', row.level);
    if (!first) this.showRewards();
    this.addClickEventListenerByName('get_btn', () => {
      // The page's callback goes along with the claim, because `refresh` updates only this row.
      this.fund.claim(row, this.claimed);
      this.refresh();
    });
    this.refresh();
  }

  /** Sets the background. Three pictures alternate from row to row. */
  setBoard(index: number): void {
    // Indexes 0, 1 and 2 give the pictures 1, 2 and 3, and index 3 starts again with 1.
    this.paint('bg', `board_bg0${(index % 3) + 1}`);
  }

  refresh(): void {
    const { fund, row, index } = this;
    const reached = isReached(row);
    const isClaimed = fund.isGetedById(row.id);
    const isNext = fund.maxCanGetModelOfNextModel?.id === row.id;
    const bar = this.getComponentWithName('progress', ProgressBar);
    // Only the next row to reach shows partial progress. If rows 1 to 3 are reached, they are
    // full, row 4 is partly filled and row 5 is empty.
    if (bar) bar.progress = reached ? 1 : isNext ? fund.getAllExpProgressByIndex(index) : 0;
    this.setNodeActive('get_btn', index > 0 && reached && !isClaimed);
    // Before the fund is paid for, the button is grey but still visible, and a tap still reaches
    // `fund.claim`.
    paintButton(this.getNodeWithName('get_btn'), fund.isPaied ? 'green' : 'grey');
    this.setNodeActive('geted_btn', index > 0 && isClaimed);
    // A milestone row shows no lock, even before its level is reached.
    this.setNodeActive('lock', !reached && !row.isMilestone);
    this.setNodeActive('point_node', !reached);
    const plate = this.getNodeWithName('bg');
    if (plate) opacityOf(plate).opacity = isClaimed && index > 0 ? CLAIMED_OPACITY : 255;
    const levelStyle = reached ? LEVEL_STYLES.reached : LEVEL_STYLES.later;
    this.paint('bx_speed_textbg01', levelStyle.plate);
    const outline = this.getComponentWithName('level', LabelOutline);
    if (outline) outline.color = levelStyle.outline;
  }

  /** Enlarges the rewards of this row for a moment. */
  async showBigRewardAmination(): Promise<void> {
    // All rewards move together for 2.6 seconds: 0.8 to grow, 1.5 to wait and 0.3 to shrink. A row
    // without rewards finishes at once.
    await Promise.all(
      this.rewards.flatMap((node) => {
        const content = node.child('amination_node');
        if (!content) return [];
        const grown = tween(content).to(0.8, { scale: 1.2 }, { easing: 'backOut' });
        return grown.delay(1.5).to(0.3, { scale: 1 }).finished();
      }),
    );
  }

  private showRewards(): void {
    const rewardsNode = this.getNodeWithName('rewards');
    // The template belongs to the page, so without a parent view or this prefab the row stays
    // without rewards.
    const template = this.parentView?.getPrefabWithName('reward_img');
    if (!rewardsNode || !template) return;
    for (const reward of convertConfigPropsToPbDatas(this.row.gift)) {
      const node = instantiate(template);
      const content = node.child('amination_node');
      const amount = content?.child('value');
      RewardManager.showReward(content?.child('image')?.getComponent(Sprite), reward);
      setLabelText(amount, `×${reward.amount}`);
      // A single item shows no amount.
      if (amount) amount.active = reward.amount > 1;
      rewardsNode.addChild(node);
      this.rewards.push(node);
    }
  }

  private paint(name: 'bg' | 'bx_speed_textbg01', frame: string): void {
    const sprite = this.getComponentWithName(name, Sprite);
    const shown = this.frameOf(frame);
    // Keeps the current picture if the requested one is not available.
    if (sprite && shown) sprite.spriteFrame = shown;
  }
}
