import { ItemHelper } from '#board/items/ItemHelper';
import { Sprite } from '#engine/components/Sprite';
import { clamp } from '#engine/math';
import type { Node } from '#engine/Node';
import { viewController } from '#framework/classes/decorators';
import { registerClass } from '#framework/classes/registry';
import { BaseView } from '#framework/views/BaseView';
import { BaseViewController } from '#framework/views/BaseViewController';
import { setLabelTextOrHide } from '#framework/views/setLabelText';
import { i18nLabel } from '#framework/widgets/i18nLabel';
import { EnRewardType, type RewardItem } from '#schema/pb';
import { RewardManager } from '#shell/rewards/RewardManager';
import type { RewardHistory } from './RewardHistory';

/** Content of one row of the window. */
export interface RewardRow {
  /** Unix time in seconds that the row shows. */
  readonly time: number;
  readonly rewards: readonly RewardItem[];
  /** True to show each reward with its amount. By default, only the first one is shown. */
  readonly showsAllRewards?: boolean;
  /** True for a golden background. */
  readonly isSpecial?: boolean;
  /** Text key of the name. By default, the name of the first reward. */
  readonly name?: string;
  /** Replaces the reward's amount. */
  readonly count?: number;
  /** Draws the first picture of the row. By default, this is the picture of the first reward. */
  readonly renderPicture?: (picture: Sprite) => void;
}

export interface RewardHistoryPage<Entry> {
  /** Folder of the window's prefab. Create the prefab with `prizeBook` (content/prefabs/kit). */
  readonly folder: string;
  readonly book: () => RewardHistory<Entry> | undefined;
  readonly createRow: (entry: Entry) => RewardRow;
}

/** Controller of a window that lists the latest results of a live event, with a few rows on each page. */
export abstract class RewardHistoryController extends BaseViewController {}

/** Creates the classes of the window: `name`, such as "XRecordView", and its controller "XRecordViewController". */
export function registerRewardHistory<Entry>(name: string, page: RewardHistoryPage<Entry>): void {
  registerClass(name)(
    class extends RewardHistoryView<Entry> {
      protected readonly page = page;
    },
  );
  viewController(`${name}Controller`)(class extends RewardHistoryController {});
}

abstract class RewardHistoryView<Entry> extends BaseView {
  protected abstract readonly page: RewardHistoryPage<Entry>;
  private pageIndex = 0;

  override viewPrefabDirectory(): string {
    return this.page.folder;
  }

  override onInit(): void {
    this.addClickEventListenerByName('left_btn', () => this.turnTo(this.pageIndex - 1));
    this.addClickEventListenerByName('right_btn', () => this.turnTo(this.pageIndex + 1));
  }

  override onOpen(): void {
    this.turnTo(this.pageIndex);
  }

  private turnTo(number: number): void {
    const rows = this.getNodeWithName('rows')?.children ?? [];
    const book = this.page.book();
    const pages = Math.ceil((book?.entries.length ?? 0) / rows.length);
    this.pageIndex = clamp(number, 0, Math.max(0, pages - 1));
    const entries = book?.page(this.pageIndex, rows.length) ?? [];
    rows.forEach((row, i) => {
      const entry = entries[i];
      row.active = entry !== undefined;
      if (entry !== undefined) showRow(row, this.page.createRow(entry));
    });
    this.setNodeActive('left_btn', this.pageIndex > 0);
    this.setNodeActive('right_btn', this.pageIndex < pages - 1);
    this.setNodeActive('empty', pages === 0);
    this.setNodeActive('page', pages > 0);
    this.setText('page', `${this.pageIndex + 1}/${pages}`);
  }
}

function showRow(row: Node, content: RewardRow): void {
  const { rewards, showsAllRewards = false, isSpecial = false, renderPicture } = content;
  const [first] = rewards;
  const rewardNodes = row.children.filter(({ name }) => name.startsWith('thing_'));
  rewardNodes.forEach((rewardNode, i) => {
    const reward = showsAllRewards || i === 0 ? rewards[i] : undefined;
    rewardNode.active = reward !== undefined || (i === 0 && renderPicture !== undefined);
    const picture = rewardNode.child('reward')?.getComponent(Sprite);
    if (renderPicture && picture && i === 0) renderPicture(picture);
    else RewardManager.showReward(picture, reward);
    const amount = content.count ?? reward?.amount ?? 0;
    setLabelTextOrHide(rewardNode.child('count'), showsAllRewards || amount > 1 ? `×${amount}` : '');
  });
  const special = row.child('special');
  if (special) special.active = isSpecial;
  const name = row.child('name');
  if (name) name.active = !showsAllRewards || rewards.length < 2;
  const label = name?.getComponent(i18nLabel);
  if (label) label.string = content.name ?? nameOf(first);
  setLabelTextOrHide(row.child('time'), formatTime(content.time));
}

/** Text keys for the names of some resources. Items get their name from the item table. Other rewards have no name. */
const NAME_KEYS: Readonly<Record<number, string | undefined>> = {
  [EnRewardType.REWARD_TYPE_POWER]: 'chain_tili',
  [EnRewardType.REWARD_TYPE_DIAMOND]: 'chain_diamonds',
  [EnRewardType.REWARD_TYPE_COIN]: 'chain_coins',
  [EnRewardType.REWARD_TYPE_SHELL]: 'chain_shells',
};

const nameOf = (reward: RewardItem | undefined): string =>
  (reward && (NAME_KEYS[reward.type] ?? ItemHelper.itemConfigForId(reward.itemId)?.name)) ?? '';

/** Formats a Unix time in seconds as month, day and time, such as "3.8  09:05", in the time zone of the device. */
function formatTime(seconds: number): string {
  const date = new Date(seconds * 1000);
  const [hours, minutes] = [date.getHours(), date.getMinutes()].map((part) => String(part).padStart(2, '0'));
  return `${date.getMonth() + 1}.${date.getDate()}  ${hours}:${minutes}`;
}
