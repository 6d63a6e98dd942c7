/*
 * Runs the page on which the player puts pieces into the picture. Taps reach it through callbacks
 * from Tray and Picture, and a valid one ends in place(), which has JigsawController change the
 * state and then plays the animation. A universal piece takes a detour: the tray gives way to a
 * choice of empty places, selectPlace() notes one, and useUniversal() hands it to place(). While
 * isBusy is set, use() and redraws of the tray are held back.
 */
import { countDown } from '#activity/kit/widgets/countDown';
import { cheerOnce } from '#common/cheerOnce';
import { showRewards } from '#common/rewards/showRewards';
import { JigsawModel } from '#config/generated/models';
import { PlayerManager } from '#data/PlayerManager';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import { tween } from '#engine/Tween';
import { waitAtMost } from '#framework/async/waitAtMost';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { AudioPath } from '#framework/generated/AudioPath';
import { trackEvent } from '#framework/hooks/trackEvent';
import { playSound } from '#framework/sound/playSound';
import { BaseView } from '#framework/views/BaseView';
import { blockInput } from '#framework/views/blockInput';
import { TipsManager } from '#framework/views/TipsManager';
import { PlatformManager } from '#platform/PlatformManager';
import { showContents } from '#shell/rewards/showContents';
import { type JigsawController, UNIVERSAL_PIECE } from './JigsawController';
import type { JigsawOpenSource, JigsawViewController } from './JigsawViewController';
import { Picture } from './Picture';
import { Tray } from './Tray';

/** Seconds that a piece needs to move to each of the places 1 to 9. */
const MOVE_SECONDS = [0.33, 0.33, 0.33, 0.25, 0.25, 0.25, 0.2, 0.2, 0.2] as const;
const DEFAULT_MOVE_SECONDS = 0.3;
/** Scale of a piece when it starts to move from the tray to the picture. */
const TRAY_SCALE = 0.46;
/**
 * Values for reports. They say how the packs were opened: with the button on the page, or with a tap on the universal
 * piece when the player had none.
 */
const [PACK_BUTTON_TRIGGER, NO_PIECES_TRIGGER] = [2, 3];

/**
 * The page of the jigsaw event, with the picture and the unused pieces. Each step changes the save before it is
 * animated, including the reward for a finished picture.
 */
@registerClass('JigsawView')
export class JigsawView extends BaseView<'remote/-jigsaw/mainview/prefabs/jigsaw_view'> {
  /**
   * The picture and the tray are built in onInit() and stay undefined if there was no controller
   * at that time, which is why they are accessed with "?." below.
   */
  private picture: Picture | undefined;
  private tray: Tray | undefined;
  /** True while a piece is animated, or while a finished picture or its rewards are shown. */
  private isBusy = false;

  override onInit(): void {
    const { rules } = this;
    if (!rules) return;
    countDown(this, rules.activity);
    const points = rules.pieces.map(({ point }) => point);
    this.picture = new Picture(this, points, (point) => this.selectPlace(point));
    this.tray = new Tray(
      this,
      rules,
      JigsawModel.modelsArray.map(({ point }) => point),
      { use: (point) => this.use(point), give: (point) => this.give(point) },
    );
    showContents(this, rules.pictureReward);
    this.addEventListener(EventName.UPDATE_JIGSAW, () => this.refreshTray());
    // The number of universal pieces is a resource, so a change of resources has to redraw the
    // tray too.
    this.addEventListener(EventName.UP_RES, () => this.refreshTray());
    this.addEventListener(EventName.USER_DATA_UPDATE, () => this.refreshTray());
    this.addClickEventListenerByName('close_btn2', () => this.page?.hideView());
    this.addClickEventListenerByName('go_btn', () => this.page?.goToBoard());
    this.addClickEventListenerByName('rule_btn', () => Entry.getController('JigsawRuleViewController')?.showView());
    this.addClickEventListenerByName('gift_btn', () => this.packs?.showView({ triggerType: PACK_BUTTON_TRIGGER }));
    this.addClickEventListenerByName('change_btn', () => Entry.getController('JigsawRecordViewController')?.showView());
    this.addClickEventListenerByName('use_universal_btn', () => this.useUniversal());
    this.addClickEventListenerByName('close_universal', () => this.showPlaceSelection(false));
  }

  override onOpen(openSource: JigsawOpenSource): void {
    if (!this.isOpening) return;
    this.packs?.onStartCountTime();
    trackEvent('puzzle_open', { trigger_type: openSource });
    this.setNodeActive('gift_btn', this.packs?.isShowActivityBtn() ?? false);
    this.setNodeActive('change_btn', this.canExchange);
    // After play has ended, the boxes on the board can't be opened any more. So the button to the board is hidden.
    this.setNodeActive('go_btn', this.rules?.isPlayable ?? false);
    this.picture?.show(this.rules?.placedPieces ?? []);
    // Brings the tray back in case the page was last left during the choice of a place.
    this.showPlaceSelection(false);
    this.refreshTray();
  }

  override onClose(): void {
    this.packs?.onStopCountTime();
    PlayerManager.sync();
  }

  private get page(): JigsawViewController | undefined {
    return Entry.getController('JigsawViewController');
  }

  private get rules(): JigsawController | undefined {
    return Entry.getController('JigsawController');
  }

  private get packs() {
    return Entry.getController('ActivityPackageViewController');
  }

  private get canExchange(): boolean {
    return PlatformManager.instance.platform?.enableJigsawExchange() ?? false;
  }

  /**
   * Events that arrive during an animation are ignored here. place() makes up for them with one
   * redraw at its end.
   */
  private refreshTray(): void {
    const canShare = PlatformManager.instance.platform?.enableShare() ?? false;
    if (!this.isBusy) this.tray?.refresh(this.canExchange && canShare);
  }

  private use(point: number): void {
    const { rules } = this;
    if (this.isBusy || !rules) return;
    if (point === UNIVERSAL_PIECE) this.offerUniversalPiece(rules);
    else if (rules.placedPieces.includes(point)) TipsManager.instance?.show('jigsaw_placed');
    else void this.place(point, point);
  }

  /**
   * Lets the player choose a place for a universal piece. Without such a piece, opens the packs of the event if they
   * are available.
   */
  private offerUniversalPiece(rules: JigsawController): void {
    if (rules.countOf(UNIVERSAL_PIECE) > 0) this.showPlaceSelection(true);
    else if (this.packs?.isShowActivityBtn()) this.packs.showView({ triggerType: NO_PIECES_TRIGGER });
  }

  /**
   * Swaps the tray for the choice of a place, or back. Either way the earlier selection is
   * cleared, and the confirm button stays hidden until selectPlace() shows it.
   */
  private showPlaceSelection(isShown: boolean): void {
    this.setNodeActive('use_universal', isShown);
    this.setNodeActive('tray', !isShown);
    this.setNodeActive('use_universal_btn', false);
    this.picture?.showSelectablePlaces(isShown);
  }

  private selectPlace(point: number): void {
    this.picture?.select(point);
    this.setNodeActive('use_universal_btn', true);
  }

  private useUniversal(): void {
    // The selection must be read first, because showPlaceSelection(false) clears it.
    const point = this.picture?.selectedPoint;
    this.showPlaceSelection(false);
    if (point !== undefined) void this.place(point, UNIVERSAL_PIECE);
  }

  private give(point: number): void {
    if (this.rules?.isPlayable) Entry.getController('GiveJigsawViewController')?.showGift(point);
    else TipsManager.instance?.show('activity_offline');
  }

  /**
   * The first number is the place and the second is the piece that is spent: place(5, 5) uses
   * piece 5 itself, and place(5, UNIVERSAL_PIECE) fills the same place with a universal piece. If
   * the controller returns nothing, the page stays as it is.
   */
  private async place(point: number, piece: number): Promise<void> {
    const placed = this.rules?.place(point, piece);
    if (!placed) return;
    this.isBusy = true;
    try {
      await blockInput(() => this.animatePiece(point, piece));
      if (placed.rewards && this.isActive()) await this.showFinishedPicture();
      // Rewards are shown even if the page was closed during the animation, because they are
      // already in the save by then.
      if (placed.rewards) await showRewards(placed.rewards);
    } finally {
      // Also runs if an animation fails, so the page can't stay locked. The flag has to be cleared
      // before refreshTray(), which does nothing while it is set.
      this.isBusy = false;
      if (this.isActive()) {
        this.picture?.show(this.rules?.placedPieces ?? []);
        this.refreshTray();
      }
    }
  }

  /** Animates a piece from the tray to its place. It turns around once when it has arrived. */
  private async animatePiece(point: number, piece: number): Promise<void> {
    const [from, to] = [this.tray?.worldPositionOf(piece), this.picture?.worldPositionOf(point)];
    const flying = this.getNodeWithName('flying');
    // The flying piece borrows its image from the target place, so a universal piece flies with
    // the look of the piece that it replaces.
    const shown = this.getNodeWithName(`blocks${point}` as 'blocks1')
      ?.child('piece')
      ?.getComponent(Sprite);
    const sprite = flying?.child('shown')?.getComponent(Sprite);
    // Without a start or a target there is no flight, and the redraw at the end of place() makes
    // the piece appear.
    if (!flying || !sprite || !from || !to) return;
    sprite.spriteFrame = shown?.spriteFrame;
    flying.active = true;
    flying.worldPosition = from;
    // Start and end are both in the coordinates of the parent, so they can be mixed in the steps
    // below.
    const start = flying.position;
    const end = flying.parent?.toLocal(to) ?? to;
    this.animateFriend('NormalIdle2');
    playSound(AudioPath.COIN_MANIA_SHOW);
    // Places count from 1 and the array from 0: place 7 reads index 6 and takes 0.2 seconds, while
    // place 12 finds no entry and takes the default of 0.3.
    const seconds = MOVE_SECONDS[point - 1] ?? DEFAULT_MOVE_SECONDS;
    const moving = tween(flying)
      .progress(seconds, (share) => {
        flying.position = { x: start.x + (end.x - start.x) * share, y: start.y + (end.y - start.y) * share };
      })
      .finished();
    flying.scale = TRAY_SCALE;
    // Runs beside the movement and outlasts it: the steps add up to 0.83 seconds, and the light
    // starts after 0.7. The negative scaleX mirrors the piece, which looks like a turn.
    const turning = tween(flying)
      .to(0.33, { scaleX: 0.6, scaleY: 0.6 })
      .to(0.13, { scaleX: -0.8, scaleY: 0.8 })
      .to(0.14, { scaleX: 1.05, scaleY: 1.05 })
      .to(0.1, { scaleX: 0.95, scaleY: 0.95 })
      .call(() => this.playLight('an', point))
      .to(0.13, { scaleX: 1, scaleY: 1 })
      .finished();
    await Promise.all([moving, turning]);
    if (!this.isValid()) return;
    flying.active = false;
    // The piece in the picture appears at the moment the flying one is hidden, so the place
    // doesn't look empty in between.
    this.picture?.showPiece(point);
  }

  private async showFinishedPicture(): Promise<void> {
    this.animateFriend('NormalIdle3');
    this.packs?.onStopCountTime();
    playSound(AudioPath.POINT_RACING_SHOW);
    // Input is blocked for the light and the shaking, but not for the window that follows, since
    // the player has to be able to use it.
    await blockInput(async () => {
      // The limit of 2 seconds keeps a light animation that doesn't end from blocking the input
      // for good.
      await waitAtMost(2, 'The light animation of the picture', this.playLight('an2'));
      playSound(AudioPath.WHEEL_CUP_SHOW);
      await this.picture?.shake();
    });
    if (this.isActive()) await Entry.getController('JigsawCompleteViewController')?.showPicture();
  }

  /**
   * Without a point, the light is centred on the whole picture. Returns undefined if the skeleton
   * is missing, so waiting callers simply go on.
   */
  private playLight(effect: 'an' | 'an2', point?: number): Promise<unknown> | undefined {
    const light = this.getComponentWithName('puzzle_fx', Skeleton);
    const at =
      point === undefined ? this.getNodeWithName('jigsaw_layer')?.worldPosition : this.picture?.worldPositionOf(point);
    if (light && at) light.node.worldPosition = at;
    return light?.play(effect);
  }

  private animateFriend(gesture: 'NormalIdle2' | 'NormalIdle3'): void {
    cheerOnce(this.getComponentWithName('friend', Skeleton), gesture);
  }
}
