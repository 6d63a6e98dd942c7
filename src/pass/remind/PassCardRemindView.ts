/*
 * Offers the unbought tracks of a pass and claims their rewards as soon as they are bought.
 * `onInit` creates the reward tables and connects the buttons, and `onOpen` fetches the offer from
 * the controller and draws it. The field `offer` links the steps: it selects the layout, the
 * product to pay for and the tracks to claim. A successful purchase leads to `onBought`, which
 * claims, reports and closes the window. The close button asks for confirmation first.
 */
import { FigureLoader } from '#activity/entrances/list/FigureLoader';
import { HotsellModel } from '#config/generated/models';
import { SpriteAtlas } from '#engine/assets/assets';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/host/Logger';
import { BaseView } from '#framework/views/BaseView';
import { setLabelText } from '#framework/views/setLabelText';
import { QXTableView } from '#framework/widgets/QXTableView';
import type { PassFigure } from '../PassLook';
import { PassReward, type Track, tracksOf } from '../PassReward';
import type { PassQuery } from '../passes';
import type { PassCardRemindViewController } from './PassCardRemindViewController';
import { RewardTable } from './RewardTable';

const FOLDER = 'remote/-passCard/remind';
const LAYERS = ['pass_card_cell_bg', 'pass_card_cell_reward', 'pass_card_cell_count'];
/**
 * `refreshView` takes the tables apart by position, so the order must stay single, middle, high.
 */
const TABLES = ['single_table_view', 'middle_table_view', 'high_table_view'] as const;

@registerClass('PassCardRemindView')
export class PassCardRemindView extends BaseView<'remote/-passCard/remind/pass_card_remind_view'> {
  private tables: readonly RewardTable[] = [];
  private figure: FigureLoader | undefined;
  /**
   * Horizontal scale of the spine node in the prefab, by which the scale of each figure is
   * multiplied.
   */
  private figureScale = 1;
  /**
   * Tracks on offer. Set on each opening, and again after a purchase.
   */
  private offer = PassReward.None;

  override viewPrefabDirectory(): string {
    return FOLDER;
  }

  override onInit(): void {
    // Prefabs that are not found are left out of the list.
    const layers = LAYERS.flatMap((name) => this.getPrefabWithName(name) ?? []);
    this.tables = TABLES.flatMap((name) => {
      const table = this.getComponentWithName(name, QXTableView);
      return table ? new RewardTable(table, layers) : [];
    });
    // Takes a function, so that the offer is read at the click. When the buttons are connected in
    // `onInit`, `offer` is still `None`.
    const pay = (bought: () => PassReward) => () => void this.controller.payForPassCard(bought());
    this.addClickEventListenerByName(
      'pay$Button',
      pay(() => this.offer),
    );
    this.addClickEventListenerByName(
      'middle$Button',
      pay(() => PassReward.Middle),
    );
    this.addClickEventListenerByName(
      'high$Button',
      pay(() => PassReward.High),
    );
    this.addClickEventListenerByName('close$Button', () => void this.askAndClose());
    this.addEventListener(EventName.PASSCAED_BUY_SUCCESS, () => void this.onBought());
    const spine = this.getNodeWithName('spine');
    // Only the figure needs the spine node, so without it the window still works. Anything that
    // doesn't depend on the node belongs above this line.
    if (!spine) return;
    this.figure = new FigureLoader(spine);
    this.figureScale = spine.scaleX;
  }

  override onOpen(pass: PassQuery): void {
    // Must come first, because drawing and reporting both use the field.
    this.offer = this.controller.offer;
    this.refreshView();
    this.showPass(pass);
    this.controller.report('bp_over_open', this.offer);
  }

  override onClose(): void {
    this.figure?.clear();
  }

  private get controller(): PassCardRemindViewController {
    return this.viewController as PassCardRemindViewController;
  }

  /** Shows one track with its rewards, or both tracks below each other. */
  private refreshView(): void {
    const { offer, controller } = this;
    const isBoth = offer === PassReward.Double;
    const isGold = offer === PassReward.High;
    this.setNodeActive('remindImage', isGold);
    this.setNodeActive('remindText', !isGold);
    this.setNodeActive('singlePassReward', !isBoth);
    this.setNodeActive('doublePassReward', isBoth);
    this.setNodeActive('price$Label', !isBoth);
    this.setNodeActive('buyAll', isBoth);
    const caption = this.getComponentWithName('reward$Sprite', Sprite);
    const captionFrame = this.getSpriteFrameWithName(isBoth ? 'text_02' : 'text_03');
    if (caption && captionFrame) caption.spriteFrame = captionFrame;
    this.setText('price$Label', this.priceOf(offer));
    setLabelText(this.getNodeWithName('buyAll')?.child('price'), this.priceOf(offer));
    // Both buttons get their prices even if a single track is on offer, since their labels belong
    // to the layout for two tracks.
    for (const [button, track] of [
      ['middle$Button', PassReward.Middle],
      ['high$Button', PassReward.High],
    ] as const) {
      setLabelText(this.getNodeWithName(button)?.find('label'), this.priceOf(track));
    }
    const [single, middle, high] = this.tables;
    // Fills only the tables of the visible layout. With `None`, no table is filled.
    if (isBoth) {
      middle?.show(controller.getPassCardReward(PassReward.Middle));
      high?.show(controller.getPassCardReward(PassReward.High));
    } else if (offer !== PassReward.None) single?.show(controller.getPassCardReward(offer as Track));
    // Moves the list down if it is not full, so that the rewards are in the middle.
    const tableNode = this.getNodeWithName('single_table_view');
    // With a list height of 200 in a node of 500, y becomes -300 / 2 = -150. A list of 600 gives
    // min(0, 100) / 2 = 0 and stays in place.
    if (tableNode) tableNode.y = Math.min(0, (single?.height ?? 0) - tableNode.height) / 2;
  }

  private showPass({ activity, cupId, clientBtnId }: PassQuery): void {
    const titles = this.getAssetWithName('textures', SpriteAtlas);
    // The cup takes precedence over the button, and the button over the event. An empty cup id or
    // a button id of 0 falls through to the next one.
    const title = titles?.getSpriteFrame(`title_${cupId || clientBtnId || activity}`);
    const sprite = this.getComponentWithName('title', Sprite);
    if (sprite && title) sprite.spriteFrame = title;
    const look = this.controller.currentPassViewController?.look;
    // The figure of the reminder takes precedence over the general offer figure. A pass with
    // neither shows none.
    const figure = look?.reminder?.figure ?? look?.offerFigure;
    if (figure) void this.showFigure(figure);
  }

  private async showFigure({
    folder = `${FOLDER}/spine`,
    file,
    animation,
    skin,
    scale = 1,
    x,
  }: PassFigure): Promise<void> {
    const isShown = await this.figure?.show(`${folder}/${file}`, animation);
    const node = this.getNodeWithName('spine');
    if (!isShown || !node) return;
    // Multiplies by the stored prefab scale, not by the current one, so that repeated openings
    // don't add up: a figure scale of 0.5 and a prefab scale of 2 give 1 each time.
    node.scale = scale * this.figureScale;
    // Without `x`, the node keeps its current position.
    if (x !== undefined) node.x = x;
    const skeleton = node.getComponent(Skeleton);
    if (skeleton) skeleton.skin = skin?.() ?? 'default';
  }

  private priceOf(bought: PassReward): string {
    // Shows the currency sign alone if the product has no entry in the table.
    return `￥${HotsellModel.getModelById(this.controller.payIdOf(bought))?.price ?? ''}`;
  }

  /** Claims the rewards of a track that was just bought. Ignores purchases of other passes. */
  private async onBought(): Promise<void> {
    const { offer, controller } = this;
    const pass = controller.currentPassViewController;
    // Keeps only the offered tracks that are unlocked by now. If the purchase was for another
    // pass, the list stays empty and the window stays open.
    const bought = tracksOf(offer).filter((track) => pass?.getUnlockStateByType(track));
    if (!pass || !bought.length || !this.isActive()) return;
    // The local `offer` still holds what was for sale, which the report below needs, while the
    // field moves on to what is left.
    this.offer = controller.offer;
    try {
      // A failed claim is only logged. The purchase is still reported and the window still closes.
      await pass.getAllRewards(bought);
    } catch (error) {
      Logger.warn("Can't claim the rewards of the bought track. The player can claim them in the pass.", error);
    }
    // If only the middle track of a double offer was bought, the list has one entry and `Middle`
    // is reported. Two entries are reported as `Double`.
    controller.report('bp_over_effect', offer, bought.length > 1 ? PassReward.Double : bought[0]);
    controller.hideView();
  }

  private async askAndClose(): Promise<void> {
    const question = Entry.getController('PassCardSureViewController')?.showViewSignal();
    // The promise rejects when the player declines, and only then is the offer hidden. If it
    // resolves, the offer stays open.
    await question?.catch(() => this.controller.hideView());
  }
}
