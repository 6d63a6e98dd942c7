/*
 * Shows one answer under a given node. A new picture name and the right or wrong flag are stored
 * first, marks and grey state follow at once, and the icon is filled when its load ends.
 */
import type { SpriteFrame } from '#engine/assets/assets';
import { Button } from '#engine/components/Button';
import { Sprite } from '#engine/components/Sprite';
import type { Node } from '#engine/Node';

/** One of the two answers to a puzzle. */
export class RoomPuzzleViewChoiceItem {
  isFine = false;
  private picture = '';

  constructor(
    readonly node: Node,
    private readonly load: (name: string) => Promise<SpriteFrame | undefined>,
  ) {}

  async updateIcon(name: string, isFine: boolean, isChosen: boolean): Promise<void> {
    this.picture = name;
    this.isFine = isFine;
    // Must come after `isFine` is set, because the marks are chosen from it.
    this.setChoose(isChosen);
    const frame = await this.load(name);
    const { icon } = this;
    // Loads can end out of order: if "a" and then "b" are requested, a late "a" no longer equals
    // `picture` and is dropped.
    if (icon?.isValid && this.picture === name) icon.spriteFrame = frame;
  }

  /** Shows a chosen answer in grey, with a mark for right or wrong. */
  setChoose(isChosen: boolean): void {
    this.mark('wrong', isChosen && !this.isFine);
    this.mark('right', isChosen && this.isFine);
    this.setGrey(isChosen);
  }

  setGray(): void {
    this.setGrey(true);
  }

  /**
   * Emptying the name also makes a load that is still running fail the comparison in `updateIcon`.
   */
  clear(): void {
    this.picture = '';
    if (this.icon) this.icon.spriteFrame = undefined;
  }

  private get icon(): Sprite | undefined {
    return this.node.find('icon')?.getComponent(Sprite);
  }

  private setGrey(isGrey: boolean): void {
    if (this.icon) this.icon.grey = isGrey;
    const button = this.node.getComponent(Button);
    if (button) button.interactable = !isGrey;
  }

  private mark(name: string, isShown: boolean): void {
    const mark = this.node.child(name);
    if (mark) mark.active = isShown;
  }
}
