import { GetType } from '#data/enums/GetType';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { BaseViewController } from '#framework/views/BaseViewController';
import { make } from '#schema/codec';
import { NcCardWishSchema, NsCardWishSchema } from '#schema/pb';
import { drawCard } from '../cardRequests';
import type { CardData } from '../records/CardData';
import type { CardDivinationView } from './CardDivinationView';
import { MATERIAL_COUNT } from './mats/MatChoice';

/** Opens the wish page. The player gives three spare cards for one card, perhaps the one that they wished for. */
@registerClass('CardDivinationViewController')
export class CardDivinationViewController extends BaseViewController<CardDivinationView> {
  /** True if the player has confirmed the selection of three cards. */
  get hasFilledMat(): boolean {
    return this.view?.hasFilledMatCard ?? false;
  }

  set hasFilledMat(hasFilled: boolean) {
    if (this.view) this.view.hasFilledMatCard = hasFilled;
  }

  /** Opens the page while the curtain is closed, then opens the curtain, even if the page could not be loaded. */
  override showView(arg?: unknown, callback?: (controller: this) => void): void {
    super.showView(arg, (self) => {
      const curtain = Entry.getController('CardAnimationViewController');
      curtain?.closeCurtainAnimation(() => curtain.hideView());
      callback?.(self);
    });
  }

  leave(): void {
    const curtain = Entry.getController('CardAnimationViewController');
    if (!curtain) this.hideView();
    curtain?.openCurtainAnimation(() => {
      this.hideView();
      curtain.closeCurtainAnimation(() => curtain.hideView(() => curtain.destroyView()));
    });
  }

  override destroyView(): void {
    super.destroyView();
    for (const name of ['MatSelectViewController', 'CardSelectViewController'] as const) {
      Entry.getController(name)?.destroyView();
    }
  }

  /**
   * Sends the wish to the server. Returns the id of the card that the server has granted, or undefined if the request
   * failed.
   */
  async wishCard(target: CardData, materials: readonly CardData[]): Promise<string | undefined> {
    if (materials.length !== MATERIAL_COUNT) return undefined;
    const [card1, card2, card3] = materials.map(idsOf);
    const message = make(NcCardWishSchema, { card1, card2, card3, targetCard: idsOf(target) });
    return drawCard(message, NsCardWishSchema, GetType.CardWish, ({ card }) => card[2]);
  }
}

const idsOf = ({ matchId, groupId, id }: CardData): string[] => [matchId, groupId, id];
