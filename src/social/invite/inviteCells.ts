/*
 * Draws the parts of an invitation row, one class for each layer. The table keeps and reuses
 * cells, so `show` may be called many times with different milestones: it sets the opacity and
 * then leaves the rest to `fill` of the subclass. Cells hold no game state beyond the milestone
 * they show; taps go out through callbacks. A node missing in the prefab is skipped without an
 * error.
 */
import { SpriteFrame } from '#engine/assets/assets';
import { Button, CLICK } from '#engine/components/Button';
import { Label } from '#engine/components/Label';
import { Opacity } from '#engine/components/Opacity';
import { ProgressBar } from '#engine/components/ProgressBar';
import { Sprite } from '#engine/components/Sprite';
import { clamp } from '#engine/math';
import type { Node } from '#engine/Node';
import type { AssetHolder } from '#framework/views/AssetHolder';
import { NodeHolder } from '#framework/views/NodeHolder';
import { i18nLabel } from '#framework/widgets/i18nLabel';
import { TableViewCell } from '#framework/widgets/TableViewCell';
import { EnRewardType, type RewardItem, EnRewardGetType as Status } from '#schema/pb';
import { RewardManager } from '#shell/rewards/RewardManager';
import { showAlternately } from '#shell/rewards/showAlternately';

/** Layers of a row, from back to front. */
export enum InviteCellLayer {
  /**
   * The values are the layer numbers that the table uses. They have to run from 0 without gaps,
   * and `InviteView` takes the last one plus 1 as the number of layers.
   */
  CELL_UI = 0,
  CELL_RES = 1,
  CELL_ITEM = 2,
  CELL_TEXT = 3,
  CELL_PROMPT = 4,
}

/** Content of a row: the reward for a number of invited friends. */
export interface Milestone {
  /**
   * Id of the reward in the config, which is also sent to the server to claim it.
   */
  readonly id: string;
  readonly status: Status;
  /** Number of friends needed for the reward. */
  readonly count: number;
  /** Number of invited friends, but not more than `count`. */
  readonly friendCount: number;
  /**
   * All rewards of the row. If there are several, the cells show them in turn.
   */
  readonly rewards: readonly RewardItem[];
}

/**
 * Out of 255, so a claimed row is drawn at about 59 percent.
 */
const CLAIMED_OPACITY = 150;

/** Base class for one part of a row, such as its texts. The list draws all parts of the same kind in one layer. */
export abstract class InviteCell extends TableViewCell {
  protected readonly nodes: NodeHolder | undefined;

  constructor(private readonly piece: Node) {
    super();
    this.addContent(piece);
    this.nodes = piece.getComponent(NodeHolder);
  }

  show(milestone: Milestone): void {
    const opacity = this.piece.getComponent(Opacity);
    // The parts of a row lie in different layers, so each fades its own piece. The full 255 is set
    // explicitly, because a reused cell may have shown a claimed row before.
    if (opacity) opacity.opacity = milestone.status === Status.REWARD_GET_TYPE_Finish ? CLAIMED_OPACITY : 255;
    this.fill(milestone);
  }

  /**
   * Has to set everything that differs between rows, or a reused cell keeps parts of its earlier
   * row.
   */
  protected abstract fill(milestone: Milestone): void;

  protected write(name: string, text: string): void {
    const label = this.nodes?.getComponentWithName(name, Label);
    if (label) label.text = text;
  }
}

export class InviteUICell extends InviteCell {
  /**
   * The row shown now. The click handler is added once and reads this field when tapped, so a
   * reused cell claims its current row. Before the first `fill`, a tap does nothing.
   */
  private milestone: Milestone | undefined;

  constructor(
    piece: Node,
    private readonly frames: AssetHolder | undefined,
    invite: () => void,
    claim: (milestone: Milestone) => void,
  ) {
    // Sets `nodes`, which the lines below need to find the buttons.
    super(piece);
    this.nodes?.getComponentWithName('invite_btn', Button)?.node.on(CLICK, invite);
    this.nodes
      ?.getComponentWithName('reward_btn', Button)
      ?.node.on(CLICK, () => this.milestone && claim(this.milestone));
  }

  protected fill(milestone: Milestone): void {
    this.milestone = milestone;
    const { status, friendCount, count } = milestone;
    const ground = this.nodes?.getComponentWithName('bg', Sprite);
    const frame = status === Status.REWARD_GET_TYPE_CanGet ? 'cell_bg_reward' : 'cell_bg_normal';
    if (ground) ground.spriteFrame = this.frames?.getAssetWithName(frame, SpriteFrame);
    const bar = this.nodes?.getComponentWithName('progress', ProgressBar);
    // 3 of 5 friends give 0.6. A count of 0 would give 0 / 0, which is not a number, so the bar is
    // full instead.
    if (bar) bar.progress = count > 0 ? friendCount / count : 1;
    // Node names with the status for which each is visible. The statuses differ, so at most one of
    // the nodes is active.
    const parts = {
      complete: Status.REWARD_GET_TYPE_Finish,
      reward: Status.REWARD_GET_TYPE_CanGet,
      invite: Status.REWARD_GET_TYPE_NONE,
    };
    for (const [name, when] of Object.entries(parts)) {
      const part = this.nodes?.getNodeWithName(name);
      if (part) part.active = status === when;
    }
  }
}

/**
 * Shows a reward only in the layer for its type. Pictures from the same atlas are then in one layer, which needs fewer
 * draw calls.
 */
abstract class PictureCell extends InviteCell {
  /**
   * Subclasses set `icon` and `shows` as fields, which don't exist yet while the base constructor
   * runs. They may only be used from `fill` on.
   */
  protected abstract readonly icon: string;

  protected abstract shows(reward: RewardItem): boolean;

  protected fill({ rewards }: Milestone): void {
    const sprite = this.nodes?.getComponentWithName(this.icon, Sprite);
    // Passes on the whole list and checks the type only inside the callback. Both picture layers
    // and the amount in `InviteTextCell` then go through the same sequence; with a filtered list,
    // a picture could appear next to the amount of another reward.
    showAlternately(sprite, rewards, (reward) =>
      RewardManager.showReward(sprite, reward && this.shows(reward) ? reward : undefined),
    );
  }
}

/**
 * Both picture cells use this one test, one of them negated, so each reward belongs to exactly one
 * layer.
 */
const isItem = ({ type }: RewardItem): boolean => type === EnRewardType.REWARD_TYPE_MERGE_ITEM;

export class InviteResCell extends PictureCell {
  protected readonly icon = 'res_icon';
  protected shows = (reward: RewardItem): boolean => !isItem(reward);
}

export class InviteItemCell extends PictureCell {
  protected readonly icon = 'item_icon';
  protected shows = isItem;
}

export class InviteTextCell extends InviteCell {
  protected fill({ friendCount, count, rewards }: Milestone): void {
    this.write('progress_text', `${friendCount}/${count}`);
    // Without a reward the text is cleared, because a reused cell may still show an old amount.
    showAlternately(this.nodes, rewards, (reward) => this.write('reward_count', reward ? String(reward.amount) : ''));
  }
}

export class InvitePromptCell extends InviteCell {
  protected fill({ count }: Milestone): void {
    const label = this.nodes?.getComponentWithName('invite_prompt', i18nLabel);
    if (label) label.i18nParams = [String(count)];
  }
}

/**
 * Limits the number for the text and the bar: 8 friends for a count of 5 give 5, so the row shows
 * 5/5 and not 8/5.
 */
export const countReached = (friendCount: number, count: number): number => clamp(friendCount, 0, count);
