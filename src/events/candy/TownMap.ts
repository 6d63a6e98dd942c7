/*
 * Draws the state of the town onto the nodes of the page and animates the cars. `show` can be
 * called again for each new state, as it sets flags, gifts and name tags anew. `drive` works apart
 * from it: it places the one car node of the player's color, then moves it stop by stop. Houses
 * and stops are found by room number, from 1 to `LAST_BUILDING`.
 */
import { amountText } from '#common/rewards/amountText';
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { SpriteAtlas } from '#engine/assets/assets';
import { Label } from '#engine/components/Label';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import { engine } from '#engine/Engine';
import type { Node } from '#engine/Node';
import { tween } from '#engine/Tween';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/sound/playSound';
import type { BaseView } from '#framework/views/BaseView';
import { RewardManager } from '#shell/rewards/RewardManager';
import { LAST_BUILDING } from './CandyMatchData';
import { nodeIn, writeIn } from './nodes';
import { nameColorOf, shortNameOf } from './players';
import type { TownPlayer, TownState } from './shownTownStore';

/** Skins of the cars, by player color. The colors are numbered from 1. */
const CAR_SKINS = ['huang', 'hong', 'fen', 'zi'] as const;
/**
 * Flag animations by player color, in the same order as `CAR_SKINS`: color 1 is at index 0.
 */
const FLAG_ANIMATIONS = ['cehsne', 'dahongse', 'fense', 'zise'] as const;
/** Time in which a car drives from one point of the road to the next. */
const SEGMENT_SECONDS = 1;

type TownPage = BaseView<'remote/-candy/adventure/prefab/candy_view'>;

/** The road with its houses, the names of the players, and the moving cars. */
export class TownMap {
  constructor(private readonly view: TownPage) {}

  /**
   * The cast only satisfies the typed node names of the view. At runtime the name contains the
   * real `roomId`.
   */
  house(roomId: number): Node | undefined {
    return this.view.getNodeWithName(`building_${roomId}` as 'building_1');
  }

  stop(roomId: number): Node | undefined {
    return this.view.getNodeWithName(`location_${roomId}` as 'location_1');
  }

  button(roomId: number): Node | undefined {
    return nodeIn(this.stop(roomId), 'btn');
  }

  /** Plays the opening animation of all houses. */
  open(): void {
    for (const roomId of rooms) {
      void nodeIn(this.house(roomId), 'house')?.getComponent(Skeleton)?.playInto('kaichang', 'idle');
    }
  }

  show({ list, rankList }: TownState): void {
    for (const { roomId, occupyUser, bigReward } of list) {
      const house = this.house(roomId);
      const holder = rankList.find(({ userId }) => userId === occupyUser);
      const flag = nodeIn(house, 'qizi');
      const sign = nodeIn(house, 'gift_sign');
      if (flag) flag.active = occupyUser !== '';
      // Color 3 gives index 2, `fense`. Without a holder the color counts as 1, and a color
      // outside 1 to 4 falls back to `zise`.
      const waves = FLAG_ANIMATIONS[(holder?.color ?? 1) - 1] ?? 'zise';
      const cloth = flag?.getComponent(Skeleton);
      // The animation is set only when it differs, so that a repeated `show` does not restart a
      // flag that is already waving.
      if (occupyUser && cloth?.animation !== waves) cloth?.setAnimation(waves, true);
      if (!sign) continue;
      // The gift sign stands only at houses that nobody occupies, and never at the last one.
      sign.active = !occupyUser && roomId < LAST_BUILDING;
      const [gift] = FunctionsUtils.convertConfigPropsToPbDatas(bigReward);
      RewardManager.showReward(nodeIn(house, 'gift')?.getComponent(Sprite), gift);
      writeIn(house, 'gift_num', amountText(gift));
    }
    this.showNames(rankList);
  }

  /**
   * Shows the name and a small car of each player at the house that the player has reached. The last house shows none.
   */
  private showNames(players: readonly TownPlayer[]): void {
    const atlas = this.view.getAssetWithName('town', SpriteAtlas);
    for (const roomId of rooms) {
      // Rooms start at 1, so a player whose `value` is 0 gets no name tag.
      const here = players.filter(({ value }) => value === roomId);
      const layout = nodeIn(this.stop(roomId), 'name_layout');
      if (!layout) continue;
      layout.active = here.length > 0;
      // The tags are reused by index. Those beyond the number of players here are hidden.
      layout.children.forEach((tag, row) => {
        const player = here[row];
        tag.active = player !== undefined;
        if (!player) return;
        writeIn(tag, 'label', shortNameOf(player));
        const label = nodeIn(tag, 'label')?.getComponent(Label);
        if (label) label.color = nameColorOf(player);
        const car = nodeIn(tag, 'car')?.getComponent(Sprite);
        if (car) car.spriteFrame = atlas?.getSpriteFrame(`car_${player.color}`);
      });
    }
  }

  /** Animates a car from building to building. Resolves when it has arrived and is hidden. */
  async drive(player: TownPlayer, from: number, to: number, pause = 0): Promise<void> {
    const car = this.view.getNodeWithName(`player${player.color}` as 'player1');
    if (!car) return;
    this.placeCar(car, from);
    this.showCar(car, player);
    playSound(AudioPath.CARD_MOVE);
    // From 2 to 4, the car drives to 3 and then to 4, with the pause before each drive. If `from`
    // equals `to`, the loop does not run and the car is hidden again at once.
    for (let roomId = from + 1; roomId <= to; roomId++) {
      if (pause) await tween(car).delay(pause).finished();
      await this.driveTo(car, roomId);
    }
    // The node may have been destroyed while the tweens were awaited.
    if (car.isValid) car.active = false;
  }

  /**
   * Stops the tweens before hiding, so that no car keeps moving while it is invisible.
   */
  hideCars(): void {
    for (const i of [1, 2, 3, 4] as const) {
      const car = this.view.getNodeWithName(`player${i}`);
      if (!car) continue;
      engine.tweens.stopAllByTarget(car);
      car.active = false;
    }
  }

  /**
   * Drives in two legs, first to the corner `p1` and then to the stop. The position of `p1` is
   * relative to its stop: a stop at (300, 100) with a corner at (-80, 0) gives (220, 100), then
   * (300, 100).
   */
  private async driveTo(car: Node, roomId: number): Promise<void> {
    const stop = this.stop(roomId);
    const corner = nodeIn(stop, 'p1');
    // Without a stop or corner the car stays where it is, and `drive` goes on with the next
    // building.
    if (!stop || !corner) return;
    for (const point of [
      { x: stop.x + corner.x, y: stop.y + corner.y },
      { x: stop.x, y: stop.y },
    ]) {
      const body = nodeIn(car, 'cardNode');
      // `Math.abs` removes the previous flip, so the sign depends only on the direction of this
      // leg.
      if (body) body.scaleX = Math.abs(body.scaleX) * (point.x >= car.x ? 1 : -1);
      await tween(car)
        .to(SEGMENT_SECONDS, { ...point })
        .finished();
    }
  }

  private placeCar(car: Node, roomId: number): void {
    const stop = this.stop(roomId);
    const start = this.stop(2);
    // There is no stop for the start of the road. It lies below stop 1, at the same x as stop 2.
    const first = this.stop(1);
    // Mirrors stop 2 at the height of stop 1. With y = 100 for stop 1 and 160 for stop 2, the car
    // starts at y = 40.
    if (stop) car.position = stop.position;
    else if (start && first) car.position = { x: start.x, y: 2 * first.y - start.y };
  }

  private showCar(car: Node, player: TownPlayer): void {
    const figure = nodeIn(car, 'card')?.getComponent(Skeleton);
    if (figure) figure.skin = CAR_SKINS[player.color - 1] ?? 'zi';
    figure?.setAnimation('idle', true);
    writeIn(car, 'name', shortNameOf(player));
    car.active = true;
  }
}

/**
 * Declared after the class, which works because the methods read it only when they are called,
 * after the module has loaded.
 */
const rooms = Array.from({ length: LAST_BUILDING }, (_, i) => i + 1);
