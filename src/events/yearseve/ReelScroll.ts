import { ZodiacGroupModel } from '#config/generated/models';
import { ScrollView } from '#engine/components/ScrollView';
import { instantiate } from '#engine/prefab/instantiate';
import { type Touch, TouchEvent } from '#engine/Touches';
import { tween } from '#engine/Tween';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/sound/playSound';
import type { BaseView } from '#framework/views/BaseView';
import { ZodiacGroupItem } from './ZodiacGroupItem';

/** Height of the closed list. It shows one group. */
const CLOSED_HEIGHT = 202;
const OPEN_HEIGHT = 640;
/** How much higher the background is than the list, because of its handle and its lower edge. */
const BACKGROUND_EXTRA_HEIGHT = 96;
/** Minimum distance of a drag that opens or closes the list. */
const MIN_DRAG_DISTANCE = 30;

/** List with all groups of zodiac signs at the bottom of the page. It can be opened and closed. */
export class ReelScroll {
  stateOpen = false;
  private moving = false;
  private readonly groupItems: readonly ZodiacGroupItem[];

  constructor(private readonly page: BaseView) {
    this.groupItems = this.createGroups();
    page.addClickEventListenerByName('state_btn', () => void this.openAnimation(!this.stateOpen));
    const handle = page.getNodeWithName('touch_btn');
    const onDragEnd = ({ location, startLocation, lifted }: Touch) => {
      const distance = location.y - startLocation.y;
      if (lifted && Math.abs(distance) >= MIN_DRAG_DISTANCE) void this.openAnimation(distance > 0);
    };
    // Also reacts to `Cancel`, because a long drag ends outside of the handle.
    for (const end of [TouchEvent.End, TouchEvent.Cancel]) handle?.on(end, onDragEnd);
    this.showGroups(false);
  }

  async openAnimation(open: boolean): Promise<void> {
    const [mask, list] = [this.page.getNodeWithName('reel_mask'), this.page.getNodeWithName('scroll_view')];
    if (this.moving || !mask || !list || open === this.stateOpen) return;
    this.moving = true;
    if (open) this.showGroups(true);
    this.page.setNodeActive('close', open);
    this.page.setNodeActive('open', !open);
    const [from, to] = [mask.height, open ? OPEN_HEIGHT : CLOSED_HEIGHT];
    const offset = open ? 0 : (this.scroll?.offset.y ?? 0);
    await tween(mask)
      .progress(0.5, (t) => this.setHeight(from + (to - from) * t, offset * (1 - t)), 'expoOut')
      .finished();
    this.moving = false;
    this.stateOpen = open;
    if (this.page.isValid()) this.showGroups(open);
  }

  /** Scrolls to a group and reveals its signs with an animation. */
  async fanzhuanAnimation(groupId: string): Promise<void> {
    const item = this.groupItem(groupId);
    const list = this.page.getNodeWithName('group_layout');
    if (!item || !list) return;
    const { boundNode: row } = item;
    await this.scroll?.scrollTo({ y: -row.y - OPEN_HEIGHT / 2 }, 0.4, 'quartOut');
    playSound(AudioPath.CHIPFLIP);
    await item.flip();
  }

  /** Shows the signs of a group instead of placeholders, without an animation. */
  revealGroup(groupId: string): void {
    this.groupItem(groupId)?.reveal();
  }

  private groupItem(groupId: string): ZodiacGroupItem | undefined {
    return this.groupItems.find(({ modelId }) => modelId === groupId);
  }

  private get scroll(): ScrollView | undefined {
    return this.page.getComponentWithName('scroll_view', ScrollView);
  }

  private createGroups(): readonly ZodiacGroupItem[] {
    const [template, list] = [this.page.getPrefabWithName('gorup_item'), this.page.getNodeWithName('group_layout')];
    if (!template || !list) return [];
    return ZodiacGroupModel.modelsArray.map((row) => {
      const item = new ZodiacGroupItem(this.page);
      item.bindNode(instantiate(template));
      item.upData(row);
      list.addChild(item.boundNode);
      return item;
    });
  }

  private showGroups(all: boolean): void {
    for (const [i, item] of this.groupItems.entries()) item.setChildrenActive(all || i === 0);
    if (this.scroll) this.scroll.vertical = all;
  }

  private setHeight(height: number, offset: number): void {
    const node = (name: string) => this.page.getNodeWithName(name);
    const [mask, list, top, background] = [
      node('reel_mask'),
      node('scroll_view'),
      node('reel_top'),
      node('reel_ground'),
    ];
    if (mask) mask.height = height;
    if (list) list.height = height;
    if (background) background.height = height + BACKGROUND_EXTRA_HEIGHT;
    if (top) top.y = height + 30;
    void this.scroll?.scrollTo({ y: offset });
  }
}
