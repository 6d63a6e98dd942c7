/*
 * Keeps a cell of the order bar in step with the jigsaw event: the count of placed pieces, a
 * marker for pieces that can be placed, and a short flight for a gained piece. The numbers are
 * read from JigsawController at each redraw, so the cell holds no copy that could go stale.
 * UPDATE_JIGSAW redraws at once unless the change asks for a delay, while JIGSAW_GAIN starts a
 * flight that redraws at its end.
 */
import { EventCell } from '#activity/kit/widgets/EventCell';
import { Sprite, SpriteSize } from '#engine/components/Sprite';
import { Node } from '#engine/Node';
import { tween } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { followPass, type PassFollower } from '#pass/entrance/followPass';
import type { NewPiece } from '#shell/rewards/RewardItem';
import type { JigsawController } from './JigsawController';
import { JigsawOpenSource } from './JigsawViewController';

const [PIECE_SECONDS, FINAL_SCALE] = [0.3, 0.1];

/** Cell of the jigsaw event in the order bar. It shows the progress of the picture and of the event's pass. */
@registerClass('JigsawEntrance')
export class JigsawEntrance extends EventCell {
  protected readonly template = 'remote/-jigsaw/entrance/prefab/jigsaw_entrance';
  private pass: PassFollower | undefined;

  protected get rules(): JigsawController | undefined {
    return Entry.getController('JigsawController');
  }

  override onInit(): void {
    this.pass = followPass(this, () => Entry.getController('JigsawPassCardViewController'), { points: 'res_puzzle' });
    super.onInit();
    void this.rules?.loadOdds();
    // A change with delayUpdate leaves the old count on screen, so that the redraw at the end of
    // animatePiece() can bring the new one.
    this.addEventListener(EventName.UPDATE_JIGSAW, (change) => {
      if (!change?.delayUpdate) this.showPicture();
    });
    this.addEventListener(EventName.JIGSAW_GAIN, (piece) => {
      if (piece.idx >= 0) void this.animatePiece(piece);
    });
  }

  protected openPage(): void {
    Entry.getController('JigsawViewController')?.showView(JigsawOpenSource.Board);
  }

  protected refresh(): void {
    this.pass?.refresh();
    this.showPicture();
  }

  private showPicture(): void {
    // Without a controller the defaults give "0/0" and hide the marker.
    const { placedPieces = [], pieces = [], hasPlaceablePiece = false } = this.rules ?? {};
    this.setText('jigsaw_progress', `${placedPieces.length}/${pieces.length}`);
    this.setNodeActive('unused', hasPlaceablePiece);
  }

  /** Animates a new piece to the cell, then updates the progress. */
  private async animatePiece({ idx, startWorldPosition }: NewPiece): Promise<void> {
    const picture = Entry.getController('JigsawViewController')?.getNumJigsawImageByPoint(idx);
    // A picture that fails to load becomes undefined here. The flight is then skipped, but the
    // redraw at the end still runs.
    const frame = await picture?.catch(() => undefined);
    const statusBar = Entry.getController('StatusBarViewController');
    if (frame && statusBar && this.isValid()) {
      const piece = new Node('piece');
      const sprite = piece.addComponent(Sprite);
      sprite.sizeMode = SpriteSize.Raw;
      sprite.spriteFrame = frame;
      // The piece needs its parent before it is positioned, because the target below is converted
      // to the coordinates of that parent.
      statusBar.showAnimationNode(piece);
      piece.worldPosition = startWorldPosition;
      const { x, y } = piece.parent?.toLocal(this.boundNode.worldPosition) ?? startWorldPosition;
      await tween(piece).to(PIECE_SECONDS, { x, y, scale: FINAL_SCALE }, { easing: 'quadOut' }).finished();
      if (piece.isValid) piece.destroy();
    }
    if (this.isValid()) this.showPicture();
  }
}
