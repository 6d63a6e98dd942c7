import { Sprite } from '#engine/components/Sprite';
import { viewController } from '#framework/classes/decorators';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { BaseView } from '#framework/views/BaseView';
import { BaseViewController } from '#framework/views/BaseViewController';
import { showAndWait } from '#framework/views/showAndWait';
import { PlatformManager } from '#platform/PlatformManager';
import { askForProfile, canAskForProfile } from '#shell/profileLogin';
import type { JigsawController } from './JigsawController';

interface GiftPiece {
  readonly point: number;
  /** ID of the gift, or undefined if it is not created yet. */
  readonly recordId?: string;
  /** True if a friend has sent the piece to the player. */
  readonly isReceived?: boolean;
}

/** Window to send a piece to a friend, or to receive one. */
@registerClass('GiveJigsawView')
export class GiveJigsawView extends BaseView<'remote/-jigsaw/give/give_jigsaw_view'> {
  private piece: GiftPiece = { point: 0 };
  private isGiving = false;

  override onInit(): void {
    this.addClickEventListenerByName('give_btn', () => void this.give());
    for (const name of ['cancel_btn', 'happ_get_btn'] as const) {
      this.addClickEventListenerByName(name, () => this.viewController?.hideView());
    }
  }

  override onOpen(piece: GiftPiece): void {
    this.piece = piece;
    const { isReceived = false, point } = piece;
    this.setNodeActive('give_box', !isReceived);
    this.setNodeActive('receive_box', isReceived);
    this.setNodeActive('close_btn', isReceived);
    void this.showPicture(point);
    const giveButton = this.getNodeWithName('give_btn');
    // Asks for permission to use the player's profile, so that the friend sees who has sent the piece.
    if (!isReceived && giveButton && canAskForProfile()) void askForProfile(giveButton);
  }

  /** Claims a received piece, no matter how the window was closed. */
  override onClose(): void {
    const { isReceived, recordId } = this.piece;
    if (!isReceived) PlatformManager.instance.platform?.cleanLogin();
    this.piece = { point: 0 };
    if (isReceived && recordId) void this.rules?.gifts.receive(recordId);
  }

  private get rules(): JigsawController | undefined {
    return Entry.getController('JigsawController');
  }

  private async showPicture(point: number): Promise<void> {
    const frame = await Entry.getController('JigsawViewController')
      ?.getNumJigsawImageByPoint(point)
      .catch(() => undefined);
    const sprite = this.getComponentWithName('jigsaw_image', Sprite);
    if (sprite && this.piece.point === point) sprite.spriteFrame = frame;
  }

  private async give(): Promise<void> {
    const { point } = this.piece;
    const gifts = this.rules?.gifts;
    if (this.isGiving) return;
    this.isGiving = true;
    try {
      const recordId = this.piece.recordId ?? (await gifts?.give(point));
      if (!recordId) return;
      void gifts?.share(point, recordId);
      if (this.isActive()) this.viewController?.hideView();
    } finally {
      this.isGiving = false;
    }
  }
}

@viewController('GiveJigsawViewController')
export class GiveJigsawViewController extends BaseViewController<GiveJigsawView> {
  /** Opens the window to send a piece. Without `recordId`, the gift is created when the player confirms. */
  showGift(point: number, recordId?: string): void {
    this.showView({ point, ...(recordId && { recordId }) } satisfies GiftPiece);
  }

  /** Opens the window with a received piece. Resolves when the window has closed, or if it could not open. */
  showReceived(point: number, recordId: string): Promise<void> {
    return showAndWait(this, { point, recordId, isReceived: true } satisfies GiftPiece);
  }
}
