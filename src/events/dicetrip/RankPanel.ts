import { isMe } from '#data/isMe';
import { Label } from '#engine/components/Label';
import { ProgressBar } from '#engine/components/ProgressBar';
import { Sprite } from '#engine/components/Sprite';
import type { Point } from '#engine/math';
import type { Node } from '#engine/Node';
import { tween } from '#engine/Tween';
import { AudioPath } from '#framework/generated/AudioPath';
import { PrefUtils } from '#framework/host/PrefUtils';
import { playSound } from '#framework/sound/playSound';
import { shortenName } from '#framework/texts/shortenName';
import { delayPromise } from '#framework/utils/GameUtils';
import type { BaseView } from '#framework/views/BaseView';
import { ChildView } from '#framework/views/ChildView';
import { Avatar } from '#framework/widgets/Avatar';
import { TweenUtils } from '#framework/widgets/TweenUtils';
import { nameOf, pictureOf } from '#rank/common/RankedPlayer';
import type { RankEntry } from '#schema/pb';
import { setTripPicture } from './setTripPicture';
import type { Trip } from './Trip';
import { MonopolyCupType } from './TripBoard';

/**
 * Preference with the ids of the players in the order that the player last saw. The next animation starts from this
 * order.
 */
const LAST_ORDER_KEY = 'RICMMAN_LOCAL_DATA';
/** Position at which a won cup with points is shown before it moves to the progress bar. */
const CUP_POSITION = { x: 18, y: -470 };
/** Seconds for which the player sees the new score before the game continues. */
const RESULT_SECONDS = 1.5;
/** Longer names are cut off after this many characters, so that they fit into the box of a player. */
const MAX_NAME_LENGTH = 4;

/**
 * The panel above the board. It shows the player's progress to the goal, and the four players in the order of their
 * places.
 */
export class RankPanel {
  private readonly boxes: readonly PlayerBox[];
  private readonly slots: readonly Point[];
  private score = 0;

  constructor(
    private readonly page: BaseView,
    private readonly trip: Trip,
  ) {
    const nodes = [1, 2, 3, 4].flatMap((i) => page.getNodeWithName(`player_${i}`) ?? []);
    this.slots = nodes.map(({ position }) => position);
    this.boxes = nodes.map((node) => new PlayerBox(page, node, () => trip.target));
    for (const name of ['box_light', 'light']) rotateForever(page.getNodeWithName(name));
  }

  show(): void {
    const { players } = this.trip;
    const lastOrder = loadLastOrder();
    const order = [...players].sort((a, b) => indexInOrder(lastOrder, a) - indexInOrder(lastOrder, b));
    this.boxes.forEach((box, i) => {
      const [player, slot] = [order[i], this.slots[i]];
      box.boundNode.active = player !== undefined;
      if (slot) box.boundNode.position = slot;
      if (player) box.showPlayer(player, false);
    });
    this.score = this.trip.record.matchScore;
    this.write(this.score);
    const bar = this.page.getComponentWithName('progerss', ProgressBar);
    if (bar) bar.progress = this.share;
  }

  /** Moves the box of each player to the position for the player's current place. */
  async arrange(): Promise<void> {
    const { players } = this.trip;
    PrefUtils.setObject(LAST_ORDER_KEY, { list: players.map(({ userId }) => ({ userId })) });
    await Promise.all(
      this.boxes.map(async (box) => {
        const player = players.find(({ userId }) => userId === box.userId);
        const slot = this.slots[(player?.rankId ?? 0) - 1];
        if (!player || !slot) return;
        box.showPlayer(player, true);
        await tween(box.boundNode).to(0.3, { x: slot.x, y: slot.y }).finished();
      }),
    );
  }

  /** Animates a cup from the board to the progress bar, then adds its points. */
  async addCup(kind: MonopolyCupType, from: Point, points: number): Promise<void> {
    const cup = this.page.getNodeWithName('cup_ani');
    const goal = this.page.getNodeWithName('rank_cup');
    const light = this.page.getNodeWithName('light');
    if (!cup?.parent || !goal || !light) return;
    this.page.setNodeActive('rank_cup1', kind === MonopolyCupType.GOLD);
    this.page.setNodeActive('rank_cup2', kind !== MonopolyCupType.GOLD);
    cup.active = true;
    cup.position = cup.parent.toLocal(from);
    cup.scale = 1;
    light.scale = 0.1;
    playSound(AudioPath.PB_LEVEL_SHOW);
    tween(light).to(0.5, { scale: 1 }).start();
    const end = cup.parent.toLocal(goal.worldPosition);
    await tween(cup)
      .to(0.5, { ...CUP_POSITION, scale: 3 }, { easing: 'cubicOut' })
      .delay(0.8)
      .to(0.4, { ...end, scale: 1 }, { easing: 'cubicIn' })
      .finished();
    if (!cup.isValid) return;
    cup.active = false;
    this.score = Math.min(this.trip.target, this.score + points);
    this.fill();
    await this.arrange();
    await delayPromise(RESULT_SECONDS);
  }

  private get share(): number {
    return Math.min(1, this.score / this.trip.target);
  }

  private fill(): void {
    const bar = this.page.getComponentWithName('progerss', ProgressBar);
    const from = Number.parseInt(this.page.getComponentWithName('progress_label', Label)?.text ?? '0', 10);
    const { score } = this;
    if (!bar) return;
    const write = (_: ProgressBar, ratio: number) => this.write(Math.floor(from + (score - from) * ratio));
    tween(bar).to(0.5, { progress: this.share }, { easing: 'quadInOut', onUpdate: write }).start();
  }

  private write(score: number): void {
    this.page.setText('progress_label', `${score}/${this.trip.target}`);
  }
}

/** A box with a player's avatar, place, name and points. */
class PlayerBox extends ChildView {
  userId = '';
  private readonly avatar = new Avatar(this);

  constructor(
    page: BaseView,
    node: Node,
    private readonly target: () => number,
  ) {
    super(page);
    this.bindNode(node);
    const picture = this.getNodeWithName('avatar');
    if (picture) this.avatar.bindNode(picture);
  }

  showPlayer(player: RankEntry, rolls: boolean): void {
    if (this.userId !== player.userId) this.avatar.setAvatarData(pictureOf(player));
    this.userId = player.userId;
    const own = isMe(player);
    this.setNodeActive('own', own);
    this.setText('user_name', shortenName(nameOf(player), MAX_NAME_LENGTH));
    setTripPicture(this.parentView, this.getComponentWithName('rank_id', Sprite), `rank_${player.rankId}`);
    const label = this.getComponentWithName('rank_score', Label);
    if (label && rolls) TweenUtils.labelRollAnimation({ label, endValue: player.value }, 0.6);
    else if (label) label.text = String(player.value);
    this.showStamp(player.value >= this.target(), own && rolls);
  }

  private showStamp(hasArrived: boolean, isAnimated: boolean): void {
    const seal = this.getNodeWithName('rank_arrive');
    if (!seal || seal.active === hasArrived) return;
    seal.active = hasArrived;
    if (!hasArrived || !isAnimated) return;
    const { x, y } = seal;
    const scale = seal.scale;
    Object.assign(seal, { x: x + 29, y: y + 22, scale: scale * 2 });
    playSound(AudioPath.SEAL_DROP);
    tween(seal).delay(0.3).to(0.6, { x, y, scale }, { easing: 'cubicIn' }).start();
  }
}

function rotateForever(node: Node | undefined): void {
  if (node) tween(node).by(2, { angle: -360 }).repeatForever().start();
}

function loadLastOrder(): readonly string[] {
  const { list = [] } = PrefUtils.getObject<{ readonly list: readonly { readonly userId: string }[] }>(LAST_ORDER_KEY);
  return list.map(({ userId }) => userId);
}

/** Returns the player's index in the list `lastOrder`. Players who are not in the list come last. */
const indexInOrder = (lastOrder: readonly string[], { userId }: RankEntry): number =>
  lastOrder.includes(userId) ? lastOrder.indexOf(userId) : lastOrder.length;
