/*
 * Shows a map of rewards as a grid of cells, and lets the player collect them with a button.
 * `onOpen` creates a cell for each reward and `resizeView` fits the window to them; `claim` sends
 * the rewards flying to their targets and then hides the window. `currentRewards` and `nodeMap`
 * describe the open set and are emptied on closing. The close callback runs once per set, whether
 * the window closes or is opened again with other rewards.
 */
import { wonItemTarget } from '#common/rewards/itemTargets';
import { ClipPlayer } from '#engine/components/ClipPlayer';
import type { Point } from '#engine/math';
import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { tween } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/sound/playSound';
import { BaseView } from '#framework/views/BaseView';
import { PopIn } from '#framework/widgets/PopIn';
import { VibrateType } from '#platform/PlatformBase';
import { PlatformManager } from '#platform/PlatformManager';
import { CommonRewardItem, isDecoration, isStoreCard, resourceOf } from './CommonRewardItem';
import type { CommonRewards } from './CommonRewardViewController';

const CELL_SIZE = 120;
const GAP = 80;
const COLUMNS = 3;
const PADDING = 60;
const HEADER_HEIGHT = 84;
const FOOTER_HEIGHT = 196;
const FIRST_DELAY_SECONDS = 0.2;
const CELL_INTERVAL_SECONDS = 0.07;

/** Small window that shows rewards. Its height depends on their number. */
@registerClass('CommonRewardView')
export class CommonRewardView extends BaseView {
  private currentRewards: CommonRewards | undefined;
  /**
   * Cells by reward ID. The insertion order is also the order in the grid.
   */
  private readonly nodeMap = new Map<string, Node>();

  override viewPrefabDirectory(): string {
    return 'gameassets/-views/reward-2';
  }

  override onInit(): void {
    const light = this.getNodeWithName('guang');
    if (light) tween(light).by(5, { angle: -180 }).repeatForever().start();
    this.addClickEventListenerByName('get_btn', this.claim);
  }

  override onOpen(data: CommonRewards): void {
    playSound(AudioPath.SFX_WINNING);
    PlatformManager.instance.platform?.vibrate(VibrateType.Light);
    this.clear();
    // If the window was still open with other rewards, calls their callback.
    this.callCloseCallback();
    this.currentRewards = data;
    const template = this.getPrefabWithName('common_reward_Item');
    const area = this.getNodeWithName('reward_bg');
    if (!template || !area) return;
    for (const [id, amount] of data.rewards) {
      const node = instantiate(template);
      const entrance = node.getComponent(PopIn);
      // The map's size is the number of cells added so far, so the cells pop in one after another:
      // after 0.2, 0.27, 0.34 seconds and so on.
      if (entrance) entrance.delay = FIRST_DELAY_SECONDS + this.nodeMap.size * CELL_INTERVAL_SECONDS;
      area.addChild(node);
      node.getComponent(CommonRewardItem)?.upValue(amount, id);
      this.nodeMap.set(id, node);
    }
    this.setNodeActive('get_btn', true);
    this.resizeView(area);
    void this.getComponentWithName('confetti', ClipPlayer)?.play();
  }

  override onClose(): void {
    this.clear();
    this.callCloseCallback();
  }

  /**
   * Destroys the cells only; the close callback is not called from here.
   */
  override onDestroy(): void {
    this.clear();
  }

  /**
   * Lays out the cells and stacks title, rewards and button in the panel. Four rewards need 2
   * rows, so the area is 2 × 120 + 80 + 60 = 380 high. The first row has x = -200, 0 and 200 at y
   * = 100; the single cell of the second row is centered at x = 0, y = -100.
   */
  private resizeView(area: Node): void {
    const cells = [...this.nodeMap.values()];
    const rows = Math.ceil(cells.length / COLUMNS);
    area.height = rows * CELL_SIZE + (rows - 1) * GAP + PADDING;
    cells.forEach((cell, index) => {
      const row = Math.floor(index / COLUMNS);
      // The last row can have fewer cells. Its own width is used, so that it is centered too.
      const inRow = Math.min(COLUMNS, cells.length - row * COLUMNS);
      const width = inRow * CELL_SIZE + (inRow - 1) * GAP;
      cell.position = {
        x: -width / 2 + CELL_SIZE / 2 + (index % COLUMNS) * (CELL_SIZE + GAP),
        y: area.height / 2 - PADDING / 2 - CELL_SIZE / 2 - row * (CELL_SIZE + GAP),
      };
    });
    // Cells are placed in the area's own units, but the panel needs the height after scaling. With
    // a height of 380 and a scale of 1, the panel is 84 + 380 + 196 = 660 high.
    const shown = area.height * area.scaleY;
    const height = HEADER_HEIGHT + shown + FOOTER_HEIGHT;
    const panel = this.getNodeWithName('panel');
    if (panel) panel.height = height;
    const yPositions = {
      title: height / 2 + 5,
      get_btn: 120 - height / 2,
      reward_bg: height / 2 - HEADER_HEIGHT - shown / 2,
    };
    for (const [name, y] of Object.entries(yPositions)) {
      const node = this.getNodeWithName(name);
      if (node) node.y = y;
    }
  }

  /**
   * Starts the animations before hiding the window, because closing destroys the cells and empties
   * the rewards, and both are needed for the start positions.
   */
  private claim(): void {
    this.setNodeActive('get_btn', false);
    for (const id of this.currentRewards?.rewards.keys() ?? []) {
      const from = this.nodeMap.get(id)?.worldPosition;
      if (from) animateToTarget(id, from);
    }
    this.viewController?.hideView();
  }

  private clear(): void {
    for (const node of this.nodeMap.values()) node.destroy();
    this.nodeMap.clear();
  }

  /**
   * The field is reset first, so a second call finds nothing to do. The caller's map is emptied
   * before `closeCall` runs, so a callback that needs the amounts must have its own copy. The
   * callback is deferred until the current code has finished, so it can open this window again
   * without disturbing the closing.
   */
  private callCloseCallback(): void {
    const { currentRewards } = this;
    this.currentRewards = undefined;
    currentRewards?.rewards.clear();
    if (currentRewards?.closeCall) void Promise.resolve().then(currentRewards.closeCall);
  }
}

/** Moves a reward to its counter or to the board. Rewards without such a target are not animated. */
function animateToTarget(id: string, from: Point): void {
  const bar = Entry.getController('StatusBarViewController');
  const resourceType = resourceOf(id);
  if (resourceType !== undefined) {
    if (resourceType === ResourceType.Video) return;
    // `addValue` is fixed at 10 and does not depend on the amount won.
    bar?.showResAnimation({ resourceType, addValue: 10, animationPoint: from }, undefined, false);
    return;
  }
  // After this check only board items are left, and they fly to the target for won items.
  if (isDecoration(id) || isStoreCard(id)) return;
  const target = wonItemTarget();
  if (target) bar?.showAddProp(new Map([[id, from]]), new Map([[id, target]]));
}
