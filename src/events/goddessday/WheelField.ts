import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import type { GoddessDayModel } from '#config/generated/models';
import type { SpriteAtlas } from '#engine/assets/assets';
import { Sprite } from '#engine/components/Sprite';
import type { Point } from '#engine/math';
import type { Node } from '#engine/Node';
import { TickManager } from '#framework/time/TickManager';
import { setLabelTextOrHide } from '#framework/views/setLabelText';
import { cancelPictureLoad } from '#framework/views/showPictureWhenLoaded';
import { RewardManager } from '#shell/rewards/RewardManager';
import { showAlternately } from '#shell/rewards/showAlternately';
import { SpecialType } from './GoddessDayArg';
import type { Cooldown } from './Rings';

/** Pictures of the special fields, which have no reward of their own. */
export const SPECIAL_PICTURES: Readonly<Record<number, string | undefined>> = {
  [SpecialType.NextCircle]: 'inward',
  [SpecialType.Conch]: 'conch',
  [SpecialType.Coral]: 'coral',
};

/** Alternating colors of the fields. `SPECIAL_COLORS` are the colors of special fields. */
const FIELD_COLORS = [0xfffaf0, 0xcdeff2] as const;
const SPECIAL_COLORS: Readonly<Record<number, number | undefined>> = {
  [SpecialType.NextCircle]: 0xffe98a,
  [SpecialType.Conch]: 0xffd3e0,
  [SpecialType.Coral]: 0xffd3e0,
};
const HOUR = 3600;

/** Shows one field of the wheel: its reward, and how long it stays closed. */
export class WheelField {
  private row: GoddessDayModel | undefined;
  private amount = '';
  private isClosed = false;

  constructor(
    readonly node: Node,
    /** Nodes of this field in the other layers of the ring. */
    private readonly others: readonly Node[],
    private readonly place: number,
    private readonly pictures: SpriteAtlas | undefined,
  ) {}

  get id(): string {
    return this.row?.id ?? '';
  }

  get worldPosition(): Point {
    return this.node.worldPosition;
  }

  show(row: GoddessDayModel | undefined): void {
    this.row = row;
    for (const node of [this.node, ...this.others]) node.active = row !== undefined;
    if (!row) return;
    const { special, reward } = row;
    const tile = this.part('tile')?.getComponent(Sprite);
    if (tile) tile.color = SPECIAL_COLORS[special] ?? FIELD_COLORS[this.place % 2] ?? FIELD_COLORS[0];
    const rewards = special ? [] : FunctionsUtils.convertConfigPropsToPbDatas(reward);
    showAlternately(this.node, rewards, (shownReward) => {
      this.showPicture(SPECIAL_PICTURES[special], shownReward);
      const { amount = 0 } = shownReward ?? {};
      this.amount = amount > 1 ? String(amount) : '';
      setLabelTextOrHide(this.part('amount'), this.isClosed ? '' : this.amount);
    });
  }

  showCooldown(cooldown: Cooldown | undefined): void {
    this.isClosed = cooldown !== undefined;
    for (const [name, isShown] of [
      ['rest', cooldown !== undefined],
      ['open', cooldown === undefined],
    ] as const) {
      const node = this.part(name);
      if (node) node.active = isShown;
    }
    // Hides the amount of a closed field, because the dial does not cover it completely.
    setLabelTextOrHide(this.part('amount'), cooldown ? '' : this.amount);
    const dial = this.part('dial')?.getComponent(Sprite);
    if (dial) dial.fillRound = cooldown?.share ?? 0;
    setLabelTextOrHide(this.part('time'), cooldown && !cooldown.isUntilNewRings ? timeTo(cooldown.seconds) : '');
  }

  light(isLit: boolean): void {
    const light = this.part('chosen');
    if (light) light.active = isLit;
  }

  private part(name: string): Node | undefined {
    const nodes = [this.node, ...this.others];
    return nodes.find((node) => node.name === name) ?? nodes.map((node) => node.find(name)).find(Boolean);
  }

  private showPicture(pictureName: string | undefined, reward: Parameters<typeof RewardManager.showReward>[1]): void {
    const picture = this.part('prize')?.getComponent(Sprite);
    if (picture) picture.node.angle = 0;
    if (!picture || !pictureName) {
      RewardManager.showReward(picture, reward);
      return;
    }
    cancelPictureLoad(picture);
    picture.spriteFrame = this.pictures?.getSpriteFrame(pictureName);
    // The arrow must point to the center of the wheel.
    if (pictureName === SPECIAL_PICTURES[SpecialType.NextCircle]) picture.node.angle = this.part('tile')?.angle ?? 0;
  }
}

/** Remaining time as text: in hours if it is at least one hour, otherwise in minutes or seconds. */
const timeTo = (seconds: number): string =>
  seconds < HOUR
    ? TickManager.formatActivityButtonTime(seconds)
    : `${Math.floor(seconds / HOUR)}${TickManager.hourString}`;
