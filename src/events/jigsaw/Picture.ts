/*
 * Controls the places of the picture and the choice of one for a universal piece. The active flags
 * of the child nodes "piece", "glow" and "mark" hold what is shown, and they are read back to
 * decide which places are empty or can be tapped. JigsawView calls show() to match the save and
 * showPiece() when a flying piece has landed.
 */
import type { Point } from '#engine/math';
import type { Node } from '#engine/Node';
import { tween } from '#engine/Tween';
import type { JigsawView } from './JigsawView';

/** The picture on the page. During an animation, it can differ from the save. */
export class Picture {
  private selected: number | undefined;

  constructor(
    private readonly page: JigsawView,
    private readonly points: readonly number[],
    onChoose: (point: number) => void,
  ) {
    for (const point of points) {
      page.addClickEventListener(this.placeNode(point), () => {
        // The listeners stay registered, so the glow decides whether a tap counts. Taps on filled
        // places, or outside a choice, do nothing.
        if (this.isSelectable(point)) onChoose(point);
      });
    }
  }

  show(placedPieces: readonly number[]): void {
    for (const point of this.points) this.setPartActive(point, 'piece', placedPieces.includes(point));
    this.showSelectablePlaces(false);
  }

  showPiece(point: number): void {
    this.setPartActive(point, 'piece', true);
  }

  /** Highlights all empty places so that the player can select one, or removes the highlight. */
  showSelectablePlaces(isInviting: boolean): void {
    // Starting or ending a choice forgets the earlier one, so selectedPoint has to be read before
    // this call.
    this.selected = undefined;
    for (const point of this.points) this.setPartActive(point, 'glow', isInviting && !this.hasPiece(point));
    for (const point of this.points) this.setPartActive(point, 'mark', false);
  }

  select(point: number): void {
    this.selected = point;
    for (const each of this.points) this.setPartActive(each, 'mark', each === point);
  }

  get selectedPoint(): number | undefined {
    return this.selected;
  }

  worldPositionOf(point: number): Point | undefined {
    return this.placeNode(point)?.worldPosition;
  }

  /** Shakes the finished picture. Resolves at the end of the animation. */
  async shake(): Promise<void> {
    const picture = this.page.getNodeWithName('jigsaw_layer');
    if (!picture) return;
    const { scale } = picture;
    const swings = [1.02, 0.99, 1.03, 0.99, 1.03, 1, 1.03];
    let shaking = tween(picture);
    // Sizes are relative to the scale at the start: with 0.5, the first swing goes to 0.51. Seven
    // swings and the return to rest take 0.1 seconds each, 0.8 in total.
    for (const [i, size] of swings.entries()) shaking = shaking.to(0.1, { angle: i % 2 ? -1 : 1, scale: scale * size });
    await shaking.to(0.1, { angle: 0, scale }).finished();
  }

  private isSelectable(point: number): boolean {
    return this.placeNode(point)?.child('glow')?.active ?? false;
  }

  /**
   * Asks the screen and not the save, so a place whose piece is still flying counts as empty.
   */
  private hasPiece(point: number): boolean {
    return this.placeNode(point)?.child('piece')?.active ?? false;
  }

  private setPartActive(point: number, part: 'piece' | 'glow' | 'mark', active: boolean): void {
    const node = this.placeNode(point)?.child(part);
    if (node) node.active = active;
  }

  private placeNode(point: number): Node | undefined {
    // The name is put together at run time, and the cast lets it pass as one of the typed node
    // names.
    return this.page.getNodeWithName(`blocks${point}` as 'blocks1');
  }
}
