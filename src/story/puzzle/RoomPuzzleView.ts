/*
 * Leads the player through a room puzzle: the problem blinks, a pulsing button opens two answers,
 * and a tap pays stars and plays the result. `onOpen` stores the options and the saved step,
 * `initPuzzle` shows the problem, and `startRoomPuzzle` opens the answers. A wrong answer leaves
 * them open for another try, while a right one closes them and starts the next puzzle or completes
 * the room. The current options, the step and two flags for open answers and a running result are
 * shared by these methods, and decide what a tap may do.
 */
import { PuzzleModel } from '#config/generated/models';
import { PlayerManager } from '#data/PlayerManager';
import type { SpriteFrame } from '#engine/assets/assets';
import { Label } from '#engine/components/Label';
import { opacityOf } from '#engine/components/Opacity';
import { Sprite, SpriteSize } from '#engine/components/Sprite';
import { engine } from '#engine/Engine';
import { Rect } from '#engine/math';
import type { Node } from '#engine/Node';
import { tween } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { AudioPath } from '#framework/generated/AudioPath';
import { trackEvent } from '#framework/hooks/trackEvent';
import { Logger } from '#framework/host/Logger';
import { playSound } from '#framework/sound/playSound';
import { delayPromise } from '#framework/utils/GameUtils';
import { BaseView } from '#framework/views/BaseView';
import { type NextPuzzleChoice, type RoomPuzzleAnimation, RoomPuzzleStep } from '#rooms/puzzle/RoomPuzzleDefines';
import { RoomResourceLoader } from '#rooms/RoomResourceLoader';
import { RoomPuzzleViewChoiceItem } from './RoomPuzzleViewChoiceItem';
import type { PuzzleOptions, RoomPuzzleViewController } from './RoomPuzzleViewController';

/**
 * Three blinks of 0.3 seconds in and 0.3 seconds out take 1.8 seconds in total.
 */
const BLINK_COUNT = 3;
const BLINK_SECONDS = 0.3;
/** Seconds from the tap on an answer until it is marked as right or wrong. */
const RESULT_DELAY_SECONDS = 2;
const CLOSE_DELAY_SECONDS = 1;
const FADE_EASING = { easing: 'fade' } as const;
const UNAFFORDABLE_COLOR = 0xe0483b;
const PRICE_COLOR = 0x765f51;
/** Nodes that are hidden when the answers close. */
const CHOICE_PARTS = [
  'content_layout_bottom',
  'choice_content',
  'mask_button',
  'top_mask',
  'puzzle_happen_tip',
  'back_button',
] as const;

/** Shows the puzzles of a new room, one at a time: a problem, two possible answers, and the result. */
@registerClass('RoomPuzzleView')
export class RoomPuzzleView extends BaseView<'gameassets/room/room_puzzle_view'> {
  /**
   * Undefined while the view is closed, and between a solved puzzle and the next one. Taps on an
   * answer are ignored during that time.
   */
  private options: PuzzleOptions | undefined;
  private roomLoader: RoomResourceLoader | undefined;
  private price = 0;
  private step = RoomPuzzleStep.UNSOLVED;
  /**
   * The puzzle that the player has just solved. The room already shows its result, so the next puzzle opens without
   * start animations.
   */
  private previousChoice: NextPuzzleChoice | undefined;
  /** True if the two answers are visible or about to appear. */
  private areChoicesOpen = false;
  /**
   * True from the payment until the result has been shown, so that a second tap cannot pay again.
   */
  private isExecuting = false;
  private tutorialAnswer = 1;
  private items: readonly RoomPuzzleViewChoiceItem[] = [];

  override onInit(): void {
    for (const name of ['mask_button', 'back_button', 'content_close_button'] as const) {
      this.addClickEventListenerByName(name, () => void this.hideCurrentPuzzle());
    }
    this.addClickEventListenerByName('puzzle_touch_tip_button', () => void this.startRoomPuzzle());
    this.items = (['choice_item_1', 'choice_item_2'] as const).flatMap((name) => {
      const node = this.getNodeWithName(name);
      if (!node) return [];
      const item = new RoomPuzzleViewChoiceItem(node, (picture) => this.loadPicture('puzzle', picture));
      // `isFine` is read at the tap and not here, because `updateIcon` receives a new value for
      // each puzzle.
      this.addClickEventListener(node, () => void this.onIconClick(item, item.isFine));
      return [item];
    });
    this.reset();
  }

  override onOpen(options: PuzzleOptions): void {
    this.options = options;
    this.roomLoader = RoomResourceLoader.roomLoaderWithId(options.roomId);
    // A saved wrong answer is restored, so it is marked as chosen when the answers open again.
    this.step = options.puzzleChoice?.step ?? RoomPuzzleStep.UNSOLVED;
    this.price = 0;
    // Goes together with the check in `hideCurrentPuzzle`: a forced puzzle cannot be closed by the
    // player.
    this.setNodeActive('content_close_button', !options.force);
  }

  override onClose(): void {
    const { options } = this;
    // Cleared before the callback runs, so that options set by a callback that opens the view
    // again are kept.
    this.options = undefined;
    this.previousChoice = undefined;
    for (const item of this.items) item.clear();
    this.roomLoader?.releasePictures();
    options?.closeCallback?.();
  }

  /** Shows the problem, then a button at its position that opens the answers. */
  async initPuzzle(): Promise<void> {
    this.reset();
    const { puzzleChoice: choice, roomId } = this.options ?? {};
    const row = PuzzleModel.modelsArray.find(({ room, puzzleID }) => room === roomId && puzzleID === choice?.id);
    if (!choice || !roomId || !row) return;
    this.price = row.itemPrice;
    await Promise.all([
      this.showProblem(choice),
      ...(this.previousChoice
        ? []
        : sceneAnimationsOf(choice).map((each) => this.controller.playChoiceAnimation(each, roomId))),
    ]);
    // The view can be closed while the problem blinks and the room animations play.
    if (this.isActive()) this.showTouchTip();
  }

  /** True if there is a puzzle whose answers are closed. */
  get canOpenChoices(): boolean {
    return this.options?.puzzleChoice !== undefined && !this.areChoicesOpen;
  }

  /** Enlarges the room around the problem, and opens the two answers. Returns false if there is no puzzle. */
  async startRoomPuzzle(): Promise<boolean> {
    // The player has already opened the answers with the button.
    if (this.areChoicesOpen) return true;
    this.hideTouchTip();
    const { roomId, puzzleChoice: choice } = this.options ?? {};
    if (!this.refreshRoomPuzzleChoice(roomId, choice) || !choice) return false;
    // Set before the wait for the room's movement, so that a second tap during it returns early
    // and does not start the movement again.
    this.areChoicesOpen = true;
    Entry.getController('MainViewController')?.hideUI(true);
    const { focusNode, focusScale = 1.5, duration = 0.33 } = choice.focusAnimation ?? {};
    if (focusNode) await Entry.getController('RoomViewController')?.focusNode(focusNode, focusScale, duration);
    // The view can be destroyed while the room is moving.
    if (!this.isValid()) return false;
    this.setNodeActive('choice_content', true);
    this.setNodeActive('mask_button', true);
    this.setNodeActive('top_mask', false);
    return true;
  }

  async hideRoomPuzzle(showTapHint = true): Promise<void> {
    const choice = this.options?.puzzleChoice;
    this.hideChoices();
    if (choice?.focusAnimation) {
      // Uses the same default duration as the way in, so that both movements match.
      await Entry.getController('RoomViewController')?.defocus(choice.focusAnimation.duration ?? 0.33);
    }
    if (showTapHint && this.isActive()) this.showTouchTip();
  }

  refreshRoomPuzzleChoice(roomId: string | undefined, choice: NextPuzzleChoice | undefined): boolean {
    if (!roomId || !choice) return false;
    // The right answer comes first by default. With `failForward` the first item is the wrong
    // answer and the second the right one.
    const answerOrder = choice.failForward ? [false, true] : [true, false];
    this.items.forEach((item, index) => {
      const isFine = answerOrder[index] ?? false;
      // SOLVED marks the right answer and ERROR the wrong one. With UNSOLVED neither is marked.
      const isChosen = this.step === (isFine ? RoomPuzzleStep.SOLVED : RoomPuzzleStep.ERROR);
      // Not awaited, so the answers can open before their pictures arrive. Puzzle id 7 asks for
      // "puzzle_7_right" and "puzzle_7_wrong".
      void item.updateIcon(`puzzle_${choice.id}_${isFine ? 'right' : 'wrong'}`, isFine, isChosen);
    });
    this.refreshPrice();
    return true;
  }

  refreshPrice(afterError = false): void {
    const stars = this.controller.resouceData?.getResourceByType(ResourceType.Star) ?? 0;
    this.setNodeActive('content_layout_bottom', this.price > 0);
    this.items.forEach(({ isFine }, index) => {
      const label = this.getComponentWithName(index ? 'item_2_price_label' : 'item_1_price_label', Label);
      if (!label) return;
      label.text = String(this.price);
      // With a price of 3, two stars give the red colour and three stars the normal one.
      label.color = stars < this.price ? UNAFFORDABLE_COLOR : PRICE_COLOR;
      // A chosen answer shows no price. After a wrong answer followed by the right one the step is
      // SOLVED, so `afterError` is needed to keep the price of the wrong answer hidden as well.
      const isChosen = isFine ? this.step === RoomPuzzleStep.SOLVED : afterError || this.step === RoomPuzzleStep.ERROR;
      if (label.node.parent) label.node.parent.active = !isChosen;
    });
  }

  /** Takes the price from the player, saves the answer, and shows its result. */
  async onIconClick(item: RoomPuzzleViewChoiceItem, isFine: boolean): Promise<void> {
    const { roomId, puzzleChoice: choice } = this.options ?? {};
    // Also refuses a tap when the options belong to a different room than the controller's current
    // one.
    if (this.isExecuting || !choice || !roomId || roomId !== this.controller.roomId) return;
    Logger.info('onPuzzleChoiceIconClick', roomId, isFine);
    // Rounded down before the payment. A result of 0 is free and skips the payment.
    const price = Math.floor(this.price);
    // If the player has too few stars, the price is already red. So no message is shown.
    if (price > 0 && !this.controller.resouceData?.minusResource(ResourceType.Star, price)) return;
    // Must be read before the next line overwrites the step.
    const afterError = this.step === RoomPuzzleStep.ERROR;
    this.step = isFine ? RoomPuzzleStep.SOLVED : RoomPuzzleStep.ERROR;
    // The answer is recorded before any animation, so a failing animation cannot lose what the
    // player has paid for.
    this.controller.sceneData?.updateScenePuzzle(choice.id, this.step);
    PlayerManager.sync();
    this.isExecuting = true;
    this.refreshPrice(isFine && afterError);
    this.setNodeActive('top_mask', true);
    item.setGray();
    try {
      // The mark on the answer and the animations in the room run side by side, and the slower one
      // decides when the next tap is accepted.
      await Promise.all([this.showResult(item, isFine), this.playAnswer(choice, roomId, isFine, afterError)]);
    } catch (error) {
      Logger.error('The result of the answer could not be shown.', error);
    } finally {
      // Reset even after an error, since the answers would otherwise stay locked.
      this.isExecuting = false;
      this.setNodeActive('top_mask', false);
    }
    // Not awaited: a tutorial waits for this function, and must not wait for the next puzzle.
    if (isFine) void this.startNextPuzzle(choice);
  }

  guideEntryRect(index: number): Rect {
    // The rectangle is centred on the answer: a node at (300, 200) gives a corner at (225, 125)
    // and a size of 150 by 150. A missing item counts as position (0, 0).
    const { x = 0, y = 0 } = this.items[index === 1 ? 0 : 1]?.node.worldPosition ?? {};
    return new Rect(x - 75, y - 75, 150, 150);
  }

  /** Called by the tutorial in place of a tap. `index` is 1 for the first answer. */
  async execute(index: number): Promise<void> {
    trackEvent('AnimationTwoandOne', { TwoandOne_id: this.tutorialAnswer });
    const item = this.items[index === 1 ? 0 : 1];
    if (!item || this.isExecuting) return;
    // Resolves after the result has been shown, so the tutorial does not go on during the
    // animations.
    await this.onIconClick(item, item.isFine);
    this.tutorialAnswer++;
  }

  private get controller(): RoomPuzzleViewController {
    return this.viewController as RoomPuzzleViewController;
  }

  private async showResult(item: RoomPuzzleViewChoiceItem, isFine: boolean): Promise<void> {
    // A right answer is marked after two seconds and the answers close after three. A wrong one is
    // marked after two seconds, and the answers stay open.
    await delayPromise(RESULT_DELAY_SECONDS);
    if (!this.isValid()) return;
    item.setChoose(true);
    if (!isFine) return;
    await delayPromise(CLOSE_DELAY_SECONDS);
    // No tap hint here, because it would invite the player to open a puzzle that is already
    // solved.
    await this.hideRoomPuzzle(false);
  }

  private async playAnswer(
    choice: NextPuzzleChoice,
    roomId: string,
    isFine: boolean,
    afterError: boolean,
  ): Promise<void> {
    const { choiceAnimations = [], choiceAnimationsFromFail = [] } = isFine ? choice.fineItem : choice.failItem;
    // A right answer after a wrong one starts from a room that shows the failure, so it can have
    // its own animations. If that list is empty, the normal ones are played.
    const animations =
      isFine && afterError && choiceAnimationsFromFail.length ? choiceAnimationsFromFail : choiceAnimations;
    await Promise.all(animations.map((each) => this.controller.playChoiceAnimation(each, roomId)));
    if (isFine) return;
    const celebration = Entry.getController('PassRoomViewController');
    await celebration?.playFailureAnimation();
    celebration?.hideView();
  }

  private async startNextPuzzle(choice: NextPuzzleChoice): Promise<void> {
    await delayPromise(CLOSE_DELAY_SECONDS);
    for (const item of this.items) item.clear();
    await this.hideRoomPuzzle(false);
    // Cleared after `hideRoomPuzzle`, which still reads the focus animation from the options.
    this.options = undefined;
    const roomPage = Entry.getController('RoomViewController');
    if (roomPage?.hasUnfinishedPuzzle) {
      // Stored before the tour starts, so that `initPuzzle` can see that the room already shows
      // the last result.
      this.previousChoice = choice;
      await roomPage.startRoomPuzzleGuideTour(2);
    } else await this.controller.onPuzzleComplete();
  }

  private async hideCurrentPuzzle(): Promise<void> {
    if (this.options?.force) return;
    await this.hideRoomPuzzle(true);
    // Brings back the interface that `startRoomPuzzle` has hidden.
    Entry.getController('MainViewController')?.showUI(true);
  }

  /** Shows an icon and a frame that blink at the position of the problem. */
  private async showProblem(choice: NextPuzzleChoice): Promise<void> {
    const problemIcon = this.getNodeWithName('puzzle_happen_tip');
    // Any step above UNSOLVED skips the blinking, so this depends on the order of the enum's
    // values.
    if (!problemIcon || this.step > RoomPuzzleStep.UNSOLVED) return;
    playSound(AudioPath.PUZZLE_SHOW);
    moveToNode(problemIcon, choice.wrongNode);
    await Promise.all([blink(problemIcon), this.blinkBorder(choice)]);
    problemIcon.active = false;
  }

  private async blinkBorder({ borderAnimation }: NextPuzzleChoice): Promise<void> {
    const { anchorNode: anchor, atlas = 'puzzle', borderImage } = borderAnimation ?? {};
    if (!anchor || !borderImage) return;
    const frame = await this.loadPicture(atlas, borderImage);
    // The room's node can be destroyed while the picture loads. Without a picture there is no
    // frame to blink, and the problem icon blinks alone.
    if (!frame || !anchor.isValid) return;
    const sprite = anchor.getComponent(Sprite) ?? anchor.addComponent(Sprite);
    sprite.sizeMode = SpriteSize.Raw;
    sprite.spriteFrame = frame;
    await blink(anchor);
    // The sprite component stays on the room's node and is reused the next time. Just its picture
    // is removed.
    if (sprite.isValid) sprite.spriteFrame = undefined;
  }

  private showTouchTip(): void {
    const tip = this.getNodeWithName('puzzle_touch_tip_button');
    if (!tip || !this.options?.puzzleChoice) return;
    moveToNode(tip, this.options.puzzleChoice.wrongNode);
    // A pulse from an earlier call never ends by itself, and two tweens would fight over the
    // scale.
    engine.tweens.stopAllByTarget(tip);
    tip.active = true;
    // Built here but not started. The tip first grows to 1.2 and shrinks to 0.9 within about a
    // second, then the call below starts this slower pulse between 1.1 and 0.9.
    const pulse = tween(tip).to(1.2, { scale: 1.1 }, FADE_EASING).to(1.2, { scale: 0.9 }, FADE_EASING).repeatForever();
    tween(tip)
      .to(0.33, { scale: 1.2 }, FADE_EASING)
      .to(0.66, { scale: 0.9 }, FADE_EASING)
      .call(() => pulse.start())
      .start();
  }

  private hideTouchTip(): void {
    const tip = this.getNodeWithName('puzzle_touch_tip_button');
    if (!tip) return;
    engine.tweens.stopAllByTarget(tip);
    tip.active = false;
  }

  private async loadPicture(atlas: string, name: string): Promise<SpriteFrame | undefined> {
    // The local copy keeps one loader for the whole call, even if `onOpen` sets another during the
    // wait.
    const { roomLoader } = this;
    if (!roomLoader) return undefined;
    try {
      const frame = (await roomLoader.loadPictures(atlas)).getSpriteFrame(name);
      // Thrown to reach the catch below, so a missing picture is logged like a failed atlas and
      // gives undefined. The puzzle goes on without it.
      if (!frame) throw new Error(`${name} not found in atlas ${atlas} of room ${roomLoader.roomId}`);
      return frame;
    } catch (error) {
      Logger.error('A picture of the puzzle could not be loaded.', error);
      return undefined;
    }
  }

  private reset(): void {
    for (const item of this.items) item.clear();
    this.hideChoices();
    this.hideTouchTip();
  }

  private hideChoices(): void {
    this.areChoicesOpen = false;
    // `refreshPrice` shows the bottom layout again if the puzzle has a price, so it has to run
    // after this when answers open.
    for (const name of CHOICE_PARTS) this.setNodeActive(name, false);
  }
}

/** Returns the animations for the current step of a puzzle: not answered, answered wrong, or solved. */
function sceneAnimationsOf({
  step,
  initAnimations,
  fineItem,
  failItem,
}: NextPuzzleChoice): readonly RoomPuzzleAnimation[] {
  if (step === RoomPuzzleStep.SOLVED) return fineItem.idleAnimations ?? [];
  return (step === RoomPuzzleStep.ERROR ? failItem.idleAnimations : initAnimations) ?? [];
}

function moveToNode(node: Node, spot: Node | undefined): void {
  // The two nodes can have different parents, so the position goes through world coordinates.
  // Without a spot the node stays where it is.
  if (spot && node.parent) node.position = node.parent.toLocal(spot.worldPosition);
}

async function blink(node: Node): Promise<void> {
  const opacity = opacityOf(node);
  // Stops a blink that is still running on this node, which would otherwise change the same
  // opacity.
  engine.tweens.stopAllByTarget(opacity);
  // Transparent before it becomes active, so that the node fades in and does not flash. The last
  // round ends at 0 again.
  opacity.opacity = 0;
  node.active = true;
  for (let i = 0; i < BLINK_COUNT; i++)
    await tween(opacity).to(BLINK_SECONDS, { opacity: 255 }).to(BLINK_SECONDS, { opacity: 0 }).finished();
}
