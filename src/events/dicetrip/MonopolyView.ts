import { countDown } from '#activity/kit/widgets/countDown';
import { guideManager } from '#common/guides';
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { PlayerManager } from '#data/PlayerManager';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import { engine } from '#engine/Engine';
import type { Rect } from '#engine/math';
import { cloneNode } from '#engine/prefab/instantiate';
import { tween } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { BaseView } from '#framework/views/BaseView';
import { blockInput } from '#framework/views/blockInput';
import { ExclusiveRunner } from '#framework/views/ExclusiveRunner';
import { setLabelText } from '#framework/views/setLabelText';
import { showAndWait } from '#framework/views/showAndWait';
import { TipsManager } from '#framework/views/TipsManager';
import { RewardManager } from '#shell/rewards/RewardManager';
import { BoardScene } from './BoardScene';
import type { ChristmasController } from './ChristmasController';
import { DiceAnimation, type DieColour } from './DiceAnimation';
import { RankPanel } from './RankPanel';
import type { Trip } from './Trip';
import { type FieldEffect, MonopolyCupType, type Throw } from './TripBoard';
import { canMove, isBubble, MonopolyEventType as Kind } from './things';

/** Width of the whole board. On narrower screens, it is shown smaller. */
const BOARD_WIDTH = 750 / 0.9;
/**
 * Scale of the die that is not selected. Distance by which the selected die is moved up, and the other die down.
 * Position of the label for two dice, relative to the selected die.
 */
const [UNSELECTED_SCALE, SELECTED_OFFSET_Y, DOUBLE_OFFSET] = [0.8, 7, { x: -62, y: 52 }] as const;
const DICE: readonly ResourceType[] = [ResourceType.IceDice, ResourceType.LuckyDice];

/**
 * The page with the board of the dice trip. A throw is completely saved before its animation starts, so the page can
 * close at any moment.
 */
@registerClass('MonopolyView')
export class MonopolyView extends BaseView<'remote/-activity/-christmas/monopoly/prefab/monopoly_view'> {
  private readonly dice = new DiceAnimation(this);
  private scene: BoardScene | undefined;
  private panel: RankPanel | undefined;
  /** Runs one action at a time: the animation of a throw, or a window. */
  private readonly actions = new ExclusiveRunner();

  override onInit(): void {
    const { trip } = this;
    if (!trip) return;
    this.scene = new BoardScene(this, trip);
    this.panel = new RankPanel(this, trip);
    const board = this.getNodeWithName('board');
    if (board) board.scale = Math.min(1, engine.root.width / BOARD_WIDTH);
    countDown(this, this.rules?.activity);
    this.addEventListener(EventName.UP_RES, ({ resourceType }) => {
      if (DICE.includes(resourceType)) this.showDice();
    });
    this.addEventListener(EventName.USER_DATA_UPDATE, () => this.showDice());
    for (const news of [EventName.RICHMAN_DATA_CHANGE, EventName.CHRISTMAS_STATE_CHANGE])
      this.addEventListener(news, () => this.showOthers());
    this.loopCall(1, 1, () => this.tick());
    this.addClickEventListenerByName('dice_normal', () => void this.throwDice());
    this.addClickEventListenerByName('dice_lucky', () => void this.throwLucky());
    const pages = {
      close_btn2: () => this.viewController?.hideView(),
      rule_btn: () => Entry.getController('ChristmasRuleViewController')?.showView(),
      recordBtn: () => Entry.getController('MonopolyAwardRecordViewController')?.showView(),
      gift_btn: () => Entry.getController('ChristmasPackageViewController')?.showView(),
      normal_dice_click: () => Entry.getController('ChristmasPackageViewController')?.showView(),
      lucky_dice_click: () => Entry.getController('ChristmasPackageViewController')?.showView(),
      icon_box: () => this.showGifts(true),
      hide_reward_btn: () => this.showGifts(false),
    } as const;
    for (const [name, open] of Object.entries(pages)) {
      // These buttons do nothing during a tutorial.
      this.addClickEventListenerByName(name as keyof typeof pages, () => guideManager()?.isExecuting() || open());
    }
  }

  /** `openedBy` is a value for reports: 0 if the page has opened automatically, 1 if the player has opened it. */
  override onOpen(openedBy: number = 0): void {
    const board = this.trip?.board;
    if (!board || !this.isOpening) return;
    trackEvent('richman_open', { open_type: openedBy });
    this.rules?.unlock();
    this.dice.hide();
    this.scene?.show(board);
    this.panel?.show();
    this.showDice();
    this.selectDie(Entry.getController('MonopolyViewController')?.chosenDie ?? 'normal');
    this.setNodeActive('gift_btn', Entry.getController('ChristmasPackageViewController')?.isShowActivityBtn() ?? false);
  }

  /** Continues what was interrupted at the last visit: a throw that was won, or a reward that was not claimed. */
  override onOpenAnimationComplete(): void {
    void this.runAction(async () => {
      await this.panel?.arrange();
      await this.continueMatch();
    });
  }

  override onClose(): void {
    // Closes the window for the golden die, which may still be loading.
    Entry.getController('LuckyDiceViewController')?.hideView();
    PlayerManager.sync();
  }

  async throwDice(): Promise<void> {
    if (!this.canThrow) return;
    this.press('normal');
    const diceThrow = this.trip?.throwDice();
    if (diceThrow) await this.runAction(() => this.play(diceThrow, 'blue'));
    else this.offerDice();
  }

  async throwLucky(): Promise<void> {
    if (!this.canThrow) return;
    this.press('lucky');
    if (this.rules?.luckyDiceCount) await this.runAction(() => this.choose());
    else this.offerDice();
  }

  /** World bounds of the player's figure, for the tutorial. */
  getSelfViewRect(): Rect | undefined {
    return this.scene?.ownPawn?.node?.visibleWorldBounds;
  }

  /** World bounds of an elk, for the tutorial. */
  getElkViewRect(): Rect | undefined {
    return this.scene?.elk?.getNodeWithName('guide')?.visibleWorldBounds;
  }

  /** World bounds of the bear that gives golden cups, for the tutorial. */
  getSantaViewRect(): Rect | undefined {
    return this.scene?.oldManArea?.visibleWorldBounds;
  }

  private get rules(): ChristmasController | undefined {
    return Entry.getController('ChristmasController');
  }

  private get trip(): Trip | undefined {
    return this.rules?.trip;
  }

  private get canThrow(): boolean {
    return !this.actions.isBusy && this.trip?.state === 'playing' && !guideManager()?.isExecuting();
  }

  private async runAction(run: () => Promise<void>): Promise<void> {
    await this.actions.run(run);
    if (this.isActive()) this.showDice();
  }

  private async play(diceThrow: Throw, colour: DieColour): Promise<void> {
    const { dice, legs, from } = diceThrow;
    const lastEffect = await blockInput(async () => {
      this.showDice();
      await this.dice.roll(colour, dice);
      let last: FieldEffect | undefined;
      for (const leg of legs) {
        if (!this.isActive()) return undefined;
        if (last?.thing.eventType === Kind.ROLL_AGAIN) await this.dice.roll('blue', [last.extraSteps ?? 0]);
        const travel = this.scene?.travel(leg, (effect) => this.showEffect(effect));
        this.scene?.showFreeBubble(from);
        await travel;
        last = leg.effects.find(({ field }) => field === leg.path.at(-1));
      }
      return last;
    });
    if (lastEffect && this.isActive()) await this.showGains(lastEffect);
    this.dice.hide();
    if (this.isActive()) await this.continueMatch();
  }

  /**
   * Called when the player's figure has reached an object. Plays a light effect if the object can't move. If the object
   * is the bear, also shows the cup that the player gets.
   */
  private async showEffect({ field, thing, score = 0 }: FieldEffect): Promise<void> {
    if (!canMove(thing)) {
      const light = this.scene?.flashAt(field);
      if (!isBubble(thing)) await light;
    }
    if (thing.eventType !== Kind.END_SCORE) return;
    await this.scene?.whileCheering(async (from) => this.panel?.addCup(MonopolyCupType.GOLD, from, score));
  }

  /** Called when the figure has stopped. Shows what the player got on this field. */
  private async showGains({ field, thing, score = 0, bundle, newField = field }: FieldEffect): Promise<void> {
    const { scene, panel } = this;
    if (bundle !== undefined) {
      const bubble = scene?.bubbleAt(field);
      const from = bubble?.rewardPosition;
      if (bubble) await blockInput(() => bubble.burst());
      if (!this.isActive()) return;
      if (bubble) bubble.isHidden = true;
      if (canMove(thing)) void scene?.moveFigure({ from: field, to: newField });
      await showAndWait(Entry.getController('MonopolyRewardViewController'), {
        eventType: thing.eventType,
        propId: bundle,
        from,
      });
    } else if (thing.eventType === Kind.LIMITED_TIME_SCORE) {
      const elk = scene?.elkAt(field);
      if (!elk) return;
      const from = elk.cupPosition;
      await blockInput(() =>
        Promise.all([
          scene?.moveFigure({ from: field, to: newField }),
          panel?.addCup(MonopolyCupType.NORMAL, from, score),
        ]),
      );
    } else if (thing.eventType === Kind.DOUBLE_DICE && this.trip?.state === 'playing') {
      await blockInput(() => this.animateDoubleDice(field));
    }
  }

  /**
   * Continues the saved match: shows the result if it is over, or lets the player choose the number of a die they have
   * won. Closes the page if there is no match.
   */
  private async continueMatch(): Promise<void> {
    const { trip } = this;
    if (!trip?.hasOpenMatch) this.viewController?.hideView();
    else if (trip.state === 'over') await this.showResult(trip);
    else if (trip.record.luckyDice) await this.choose();
  }

  /** Shows the result of the match, then closes the page. */
  private async showResult(trip: Trip): Promise<void> {
    await blockInput(async () => {
      await trip.match.onFinished();
      await this.panel?.arrange();
      await this.scene?.moveToPodium(trip.record.rankId);
    });
    if (!this.isActive()) return;
    await showAndWait(Entry.getController('ChristmasRewardViewController'));
    if (this.isActive()) this.viewController?.hideView();
  }

  private async choose(): Promise<void> {
    let face = 0;
    const choice = {
      isWon: this.trip?.record.luckyDice ?? false,
      onChoose: (chosen: number) => {
        face = chosen;
      },
    };
    await showAndWait(Entry.getController('LuckyDiceViewController'), choice);
    // If the player has left the page, the die is not used.
    const diceThrow = face && this.isActive() ? this.trip?.throwFace(face) : undefined;
    if (diceThrow) await this.play(diceThrow, 'gold');
  }

  private offerDice(): void {
    TipsManager.instance?.show('christmas_tips');
    const signIn = Entry.getController('SignInViewController');
    if (signIn?.canShow() && !signIn.getSignedToday()) signIn.showView();
    else Entry.getController('ChristmasPackageViewController')?.showView();
  }

  private showGifts(isOpen: boolean): void {
    for (const name of ['award_box', 'hide_reward_btn'] as const) this.setNodeActive(name, isOpen);
    this.trip?.settings?.rankGift.forEach((bundle, i) => {
      const row = this.getNodeWithName(`rewards${i + 1}` as 'rewards1');
      const goods = FunctionsUtils.convertConfigPropsToPbDatas(bundle);
      row?.children.slice(1).forEach((cell, k) => {
        const reward = goods[k];
        cell.active = reward !== undefined;
        RewardManager.showReward(cell.child('picture')?.getComponent(Sprite), reward);
        setLabelText(cell.child('value'), reward && reward.amount > 1 ? String(reward.amount) : '');
      });
    });
  }

  private tick(): void {
    if (!this.isActive()) return;
    this.scene?.showTimes();
    if (!this.actions.isBusy)
      for (const step of this.trip?.board?.moveObjects() ?? []) void this.scene?.moveFigure(step);
  }

  /** Called when the list of players was updated, or when the state of the match has changed. */
  private showOthers(): void {
    if (!this.isActive() || this.actions.isBusy) return;
    if (!this.trip?.hasOpenMatch) {
      this.viewController?.hideView();
      return;
    }
    this.scene?.moveOthers();
    void this.panel?.arrange();
  }

  private press(die: 'normal' | 'lucky'): void {
    this.selectDie(die);
    const node = this.getNodeWithName('dice_click');
    const spine = node?.getComponent(Skeleton);
    if (!node || !spine) return;
    node.active = true;
    void spine.play('click').then(() => {
      if (node.isValid) node.active = false;
    });
  }

  /** Highlights a die, and moves the tap effect and the label for two dice to it. */
  private selectDie(die: 'normal' | 'lucky'): void {
    const page = Entry.getController('MonopolyViewController');
    if (page) page.chosenDie = die;
    for (const name of ['normal', 'lucky'] as const) {
      const place = this.getNodeWithName(`${name}_place`);
      if (!place) continue;
      const isChosen = name === die;
      Object.assign(place, {
        scale: isChosen ? 1 : UNSELECTED_SCALE,
        y: isChosen ? SELECTED_OFFSET_Y : -SELECTED_OFFSET_Y,
      });
      if (!isChosen) continue;
      const [effect, double] = [this.getNodeWithName('dice_click'), this.getNodeWithName('double')];
      if (effect) effect.position = place.position;
      if (double) double.position = { x: place.x + DOUBLE_OFFSET.x, y: place.y + DOUBLE_OFFSET.y };
    }
  }

  private async animateDoubleDice(field: string): Promise<void> {
    this.selectDie('normal');
    const target = this.getNodeWithName('double');
    const board = this.getNodeWithName('board');
    const layer = target?.parent;
    if (!target || !layer || !board || !this.scene) return;
    const copy = cloneNode(target);
    layer.addChild(copy);
    copy.active = true;
    copy.position = layer.toLocal(board.toWorld(this.scene.fieldPosition(field)));
    await tween(copy).to(0.5, { x: target.x, y: target.y }).finished();
    if (copy.isValid) copy.destroy();
    if (this.isActive()) this.showDice();
  }

  private showDice(): void {
    const { iceDiceCount = 0, luckyDiceCount = 0, record } = this.rules ?? {};
    this.setText('normal_count', iceDiceCount);
    this.setText('lucky_count', luckyDiceCount);
    this.setNodeActive('double', (record?.doubleDice ?? 0) > 0);
  }
}
