/*
 * Draws a square map into the layers of the page and keeps track of its cells and gems. `show`
 * clears the previous map, fits the frame and builds the new content, so it has to run before
 * blocks can be queried or animated. Hits are passed on through `onHit`, and this class does not
 * break a block itself. Gems are kept by id, because a gem leaves its layer when it flies to the
 * crown.
 */
import { SpriteAtlas } from '#engine/assets/assets';
import { Sprite, SpriteSize } from '#engine/components/Sprite';
import { StencilMask } from '#engine/components/StencilMask';
import { type Point, Rect } from '#engine/math';
import { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { tween } from '#engine/Tween';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/sound/playSound';
import { randomElement } from '#framework/utils/lists';
import type { BaseView } from '#framework/views/BaseView';
import type { GemMap } from './GemMaps';
import { IceCake } from './IceCake';

const CELL_SIZE = 80;
const FRAME_WIDTH = 30;
const MAX_SCALE = 1.6;
const SLIDE_SECONDS = 0.6;
const JUMP_SECONDS = 1.5;
/** Possible delays in seconds before a row of blocks starts to jump. */
const ROW_DELAYS = [0, 0.08, 0.12] as const;
const EMPTY_RECT = new Rect(0, 0, 0, 0);

/** The map with its frame: the ground, the gems, and the ice above them. */
export class GemMapView {
  /**
   * The position in this list equals the index of the cell in `data`, because cells without ice
   * get an inactive cake too. `jump` relies on this when it derives the side length from the
   * count.
   */
  private cakes: readonly IceCake[] = [];
  private readonly gems = new Map<string, Node>();

  constructor(
    private readonly page: BaseView,
    private readonly onHit: (cake: IceCake) => void,
  ) {}

  /** Shows a map without the `damagedBlocks` blocks and the `freedGemIds` gems. */
  show(map: GemMap, damagedBlocks: readonly number[], freedGemIds: readonly string[]): void {
    this.clear();
    this.clip(false);
    const { data } = map.ground;
    // The side length is not part of the map, so it comes from the number of cells: 49 cells give
    // 7, and a frame of 7 * 80 + 30 = 590.
    const side = Math.round(Math.sqrt(data.length));
    this.fitFrame(side * CELL_SIZE + FRAME_WIDTH);
    const template = this.page.getPrefabWithName('ice_cake');
    if (!template) return;
    this.cakes = data.map((cell, index) => {
      const [row, column] = [Math.floor(index / side), index % side];
      // The origin is the center of the map, and y grows upwards. With a side of 7, index 10 is
      // row 1, column 3, which gives x = 0 and y = 160.
      const place = { x: (column - (side - 1) / 2) * CELL_SIZE, y: ((side - 1) / 2 - row) * CELL_SIZE };
      if (cell === 1) this.put('ground_layout', 'below', place);
      const node = instantiate(template);
      this.page.getNodeWithName('ice_layout')?.addChild(node);
      node.active = cell === 1 && !damagedBlocks.includes(index);
      return new IceCake(this.page, node, index, place, this.atlas, this.onHit);
    });
    for (const { id, image, anchorX, anchorY, rotate } of map.stones) {
      const gem = this.put('stone_layout', image, { x: anchorX, y: anchorY });
      gem.angle = rotate;
      gem.active = !freedGemIds.includes(id);
      this.gems.set(id, gem);
    }
  }

  gem(id: string): Node | undefined {
    return this.gems.get(id);
  }

  removeGems(ids: readonly string[]): void {
    for (const id of ids) {
      const gem = this.gems.get(id);
      // A gem that has already been destroyed is skipped here, but its entry is removed all the
      // same.
      if (gem?.isValid) gem.destroy();
      this.gems.delete(id);
    }
  }

  get unbrokenBlocks(): readonly IceCake[] {
    return this.cakes.filter((cake) => cake.isActive());
  }

  get firstBlock(): Rect {
    return this.unbrokenBlocks[0]?.node?.worldBounds ?? EMPTY_RECT;
  }

  /** Moves a new map in from the right. */
  async slideIn(): Promise<void> {
    const frame = this.page.getNodeWithName('di_bs');
    if (!frame) return;
    // The frame starts one mask width to the right, so clipping stays on until it has arrived. The
    // page can be destroyed in the meantime, hence the check before the mask is used again.
    this.clip(true);
    frame.x = this.page.getNodeWithName('level_mask')?.width ?? 0;
    await tween(frame).to(SLIDE_SECONDS, { x: 0 }, { easing: 'backOut' }).finished();
    if (this.page.isValid()) this.clip(false);
  }

  /** Lets the blocks jump. The gems are hidden during this time, because they would be visible between the blocks. */
  async jump(): Promise<void> {
    const gems = this.page.getNodeWithName('stone_layout');
    const side = Math.round(Math.sqrt(this.cakes.length));
    if (!gems) return;
    playSound(AudioPath.STONE_MOVE);
    gems.active = false;
    let rowDelay = 0;
    for (const cake of this.cakes) {
      const column = cake.index % side;
      // Column 0 begins a new row and draws the delay that the whole row shares. With 0.08, the
      // block in column 3 starts after 0.38 seconds.
      if (!column) rowDelay = randomElement(ROW_DELAYS) ?? 0;
      cake.jump(rowDelay + column * 0.1);
    }
    await tween(gems).delay(JUMP_SECONDS).finished();
    if (gems.isValid) gems.active = true;
  }

  /** Scales the map to the available height, but not above `MAX_SCALE`. */
  private fitFrame(length: number): void {
    const frame = this.page.getNodeWithName('di_bs');
    const availableHeight = this.page.getNodeWithName('level_mask')?.height ?? length;
    if (!frame) return;
    frame.size = { width: length, height: length };
    // A length of 590 in a height of 1000 would give 1.69 and is limited to 1.6. In a height of
    // 472 it gives 0.8.
    frame.scale = Math.min(MAX_SCALE, availableHeight / length);
  }

  private clear(): void {
    for (const cake of this.cakes) cake.destroy();
    this.cakes = [];
    this.gems.clear();
    for (const layer of ['ground_layout', 'stone_layout']) this.page.getNodeWithName(layer)?.destroyAllChildren();
  }

  private clip(isClipped: boolean): void {
    const mask = this.page.getComponentWithName('level_mask', StencilMask);
    if (mask) mask.enabled = isClipped;
  }

  private get atlas(): SpriteAtlas | undefined {
    return this.page.getAssetWithName('stones', SpriteAtlas);
  }

  private put(layer: string, picture: string, place: Point): Node {
    const node = new Node(picture);
    this.page.getNodeWithName(layer)?.addChild(node);
    node.position = place;
    const sprite = node.addComponent(Sprite);
    sprite.sizeMode = SpriteSize.Raw;
    sprite.spriteFrame = this.atlas?.getSpriteFrame(picture);
    return node;
  }
}
