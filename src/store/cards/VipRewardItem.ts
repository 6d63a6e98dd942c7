/*
 * Fills one reusable calendar cell from a day and a row of the hotsells table. The owner sets
 * `vipRewardInfo` and `hotsaleModel` and then calls `refreshView`, which rewrites the parts that
 * depend on them. `stateNodeOf` picks at most one button or icon for the state of the day. Clicks
 * on the two claim buttons go to the `claim` callback with the day that the cell holds.
 */
import { convertConfigPropsToPbDatas } from '#common/rewards/rewardLists';
import type { HotsellModel } from '#config/generated/models';
import { Button, CLICK } from '#engine/components/Button';
import { Label } from '#engine/components/Label';
import { Opacity } from '#engine/components/Opacity';
import type { Node } from '#engine/Node';
import type { PrefabNodes } from '#framework/generated/PrefabNodes';
import { GameDate } from '#framework/time/GameDate';
import { TickManager } from '#framework/time/TickManager';
import { NodeHolder } from '#framework/views/NodeHolder';
import { TableViewCell } from '#framework/widgets/TableViewCell';
import { canWatchOrSkip } from '#platform/ad/rewardedVideos';
import { RewardAdSpot } from '#platform/RewardAdSpot';
import { EnRewardType as Kind } from '#schema/pb';
import type { VipDay } from './vipDays';

type Name = PrefabNodes['remote/-views/store/vip_reward_item'];

const STATE_NODES = ['reward_btn', 'rewarded_btn', 'ad_reward_btn', 'lock_icon'] as const;
const CLAIMED_OPACITY = 125;

/** One day in the calendar of the VIP card, with the daily reward. */
export class VipRewardItem extends TableViewCell {
  vipRewardInfo: VipDay | undefined;
  hotsaleModel: HotsellModel | undefined;
  private readonly nodeHolder: NodeHolder | undefined;

  constructor(node: Node, claim: (day: VipDay) => void) {
    super();
    this.addContent(node);
    this.nodeHolder = node.getComponent(NodeHolder);
    for (const name of ['reward_btn', 'ad_reward_btn'] as const) {
      const button = this.nodeHolder?.getComponentWithName(name, Button);
      // Looks up the day at the click, since the cell may by then show another day than the one it
      // was made for.
      button?.node.on(CLICK, () => this.vipRewardInfo && claim(this.vipRewardInfo));
    }
  }

  refreshView(): void {
    const { vipRewardInfo: day, hotsaleModel: row } = this;
    // Unless both values are set, the cell keeps what it showed before.
    if (!day || !row) return;
    const date = new GameDate(day.timestamp);
    // `month` counts from 0, so month 0 and day 5 give "1/5".
    this.write('num', `${date.month + 1}/${date.day}`);
    const rewards = convertConfigPropsToPbDatas(row.dailyprops);
    const amountOf = (kind: Kind): string => String(rewards.find(({ type }) => type === kind)?.amount ?? 0);
    this.write('diamond_count', amountOf(Kind.REWARD_TYPE_DIAMOND));
    this.write('energy_count', amountOf(Kind.REWARD_TYPE_POWER));
    this.show('todayMask', day.valid && !day.claimed && TickManager.isTimeToday(day.timestamp));
    const opacity = this.nodeHolder?.getComponentWithName('container', Opacity);
    // Full opacity is written back too, because a reused cell may have been dimmed for a claimed
    // day.
    if (opacity) opacity.opacity = day.claimed ? CLAIMED_OPACITY : 255;
    const stateNode = stateNodeOf(day);
    for (const name of STATE_NODES) this.show(name, name === stateNode);
  }

  private write(name: Name, text: string): void {
    const label = this.nodeHolder?.getComponentWithName(name, Label);
    if (label) label.text = text;
  }

  private show(name: Name, shown: boolean): void {
    const node = this.nodeHolder?.getNodeWithName(name);
    if (node) node.active = shown;
  }
}

/** Returns the name of the button or icon that a day shows. undefined for a missed day that cannot be claimed now. */
function stateNodeOf({ claimed, valid, timestamp }: VipDay): (typeof STATE_NODES)[number] | undefined {
  if (claimed) return 'rewarded_btn';
  // Today is tested before the comparison below, so it gets its button even if its timestamp is
  // later than the current time.
  if (valid && TickManager.isTimeToday(timestamp)) return 'reward_btn';
  // If today is the 10th, a valid unclaimed 12th is locked here, whereas a valid unclaimed 8th
  // goes on to the last line and depends on a video.
  if (!valid || timestamp > TickManager.timestamp) return 'lock_icon';
  return canWatchOrSkip(RewardAdSpot.VipRemedyDailyReward) ? 'ad_reward_btn' : undefined;
}
