import type { Prefab } from '#engine/assets/assets';
import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { Logger } from '#framework/Logger';
import type { BaseView } from '#framework/views/BaseView';
import type { ChildView } from '#framework/views/ChildView';
import { EnRewardType as Kind, type RewardItem as Reward } from '#schema/pb';

/** A reward that is more than a picture, like a card with its name and stars. It lies where the picture would. */
export interface RewardWidget extends ChildView {
  showReward(reward: Reward): void;
  /** All rewards have come out of the box. */
  onShowAnimOver?(): void;
  /** The box closes: it goes by itself to where it belongs, in place of fading. */
  leave?(): void;
  /** For places that tell what there is to win: marks of what is new or owned would mislead. */
  doNotShowTags?(): void;
  /** The box has closed; another one may use the widget again. */
  clear?(): void;
}

export interface RewardWidgetClass {
  new (cell: BaseView): RewardWidget;
  /** Called once, before the first box with such a reward opens. */
  loadPrefab(): Promise<Prefab | undefined>;
}

const widgets = new Map<Kind, RewardWidgetClass>();
const templates = new Map<Kind, Prefab>();

/** Called by the feature that owns the kind, as it loads. */
export function registerRewardWidget(kind: Kind, Widget: RewardWidgetClass): void {
  widgets.set(kind, Widget);
}

/** After this their widgets can be made. What does not come leaves the rewards to their pictures. */
export async function loadRewardWidgets(rewards: readonly Reward[]): Promise<void> {
  for (const kind of new Set(rewards.map(({ type }) => type))) {
    if (templates.has(kind)) continue;
    try {
      const template = await widgets.get(kind)?.loadPrefab();
      if (template) templates.set(kind, template);
    } catch (error) {
      Logger.error(`Rewards of the kind ${Kind[kind]} are shown without their own look.`, error);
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
