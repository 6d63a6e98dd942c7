import type { Prefab } from '#engine/assets/assets';
import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { Logger } from '#framework/host/Logger';
import type { BaseView } from '#framework/views/BaseView';
import type { ChildView } from '#framework/views/ChildView';
import { EnRewardType as Kind, type RewardItem as Reward } from '#schema/pb';

/** View that replaces the picture of a reward, such as a card. */
export interface RewardWidget extends ChildView {
  showReward(reward: Reward): void;
  /** Called when all rewards have moved out of the box. */
  onShowAnimOver?(): void;
  /** Moves the widget to its target when the box closes. */
  leave?(): void;
  /** Hides tags on the picture, such as "new". */
  doNotShowTags?(): void;
  /** Called when the box has closed. The widget can be used again afterwards. */
  clear?(): void;
}

export interface RewardWidgetClass {
  new (cell: BaseView): RewardWidget;
  /** Loads the prefab of the widget. Can be called again after a failure. */
  loadPrefab(): Promise<Prefab | undefined>;
}

const widgets = new Map<Kind, RewardWidgetClass>();
const templates = new Map<Kind, Prefab>();

/** Sets the widget for a reward type. Called by the feature that owns the type. */
export function registerRewardWidget(kind: Kind, Widget: RewardWidgetClass): void {
  widgets.set(kind, Widget);
}

/** Loads the prefabs for `createRewardWidget`. If one can't be loaded, the picture of the reward is shown instead. */
export async function loadRewardWidgets(rewards: readonly Reward[]): Promise<void> {
  for (const kind of new Set(rewards.map(({ type }) => type))) {
    if (templates.has(kind)) continue;
    try {
      const template = await widgets.get(kind)?.loadPrefab();
      if (template) templates.set(kind, template);
    } catch (error) {
      Logger.error(
        `The widget for ${Kind[kind]} could not be loaded. The picture of the reward is shown instead.`,
        error,
      );
    }
  }
}

export function createRewardWidget(kind: Kind, cell: BaseView, place: Node): RewardWidget | undefined {
  const Widget = widgets.get(kind);
  const template = templates.get(kind);
  if (!Widget || !template) return undefined;
  const widget = new Widget(cell);
  const node = instantiate(template);
  place.addChild(node);
  widget.bindNode(node);
  return widget;
}
