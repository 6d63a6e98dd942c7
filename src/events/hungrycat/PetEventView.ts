/*
 * Runs one drive of a van from opening to closing. onOpen() resets the state and starts three
 * steps in a row: the prompt, the drive and the total. Taps count only while isCrossing is set,
 * and each counted tap raises the score, tells the controller and drops a fish. endDrive() reports
 * the result once per opening, whether the van has crossed or the view is closed early, and
 * onClose() then announces the score.
 */
import { Opacity } from '#engine/components/Opacity';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import { engine } from '#engine/Engine';
import { Node } from '#engine/Node';
import { TouchEvent } from '#engine/Touches';
import { tween } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { AudioPath } from '#framework/generated/AudioPath';
import { Logger } from '#framework/host/Logger';
import { AudioManager } from '#framework/sound/AudioManager';
import { playSound } from '#framework/sound/playSound';
import { TickManager } from '#framework/time/TickManager';
import { delayPromise } from '#framework/utils/GameUtils';
import { BaseView } from '#framework/views/BaseView';
import { CostumedCat } from './CostumedCat';
import { type CarData, CarType, type PetEventViewController } from './PetEventViewController';

const MAX_TAPS_PER_SECOND = 10;

/** A van drives across the screen. Taps on it give points for the cat's pass. */
@registerClass('PetEventView')
export class PetEventView extends BaseView<'remote/-pet/event/prefab/pet_event_view'> {
  private car: CarData = { type: CarType.NONE, duration: 0, baseScore: 0 };
  private score = 0;
  /** Unix time in seconds of the last tap, and the number of taps in this second. */
  private second = 0;
  private taps = 0;
  private isCrossing = false;
  /**
   * Set when the result is reported, so that the end of the drive and the closing of the view do
   * not both report it.
   */
  private hasEnded = false;
  /**
   * Fish that have landed. They stay in the scene, hidden, and are reused by later taps.
   */
  private readonly unusedFish: Node[] = [];

  override onInit(): void {
    CostumedCat.createFor(this);
    // Reacts to the start of the touch. A button reacts when the finger is released, and the van would have moved on by
    // then.
    this.getNodeWithName('car$UITransform')?.on(TouchEvent.Start, () => this.tap(), this);
    const light = this.getNodeWithName('light');
    if (light) tween(light).by(5, { angle: 360 }).repeatForever().start();
  }

  override onOpen(car: CarData): void {
    Object.assign(this, { car, score: 0, isCrossing: false, hasEnded: false });
    const isSplendid = car.type === CarType.SPLENDID;
    const van = this.getComponentWithName('Van', Skeleton);
    if (van) van.skin = isSplendid ? 'BigVan' : 'LittleVan';
    const frame = this.getSpriteFrameWithName(isSplendid ? 'car_prompt_splendid' : 'car_prompt_normal');
    const title = this.getComponentWithName('title$Sprite', Sprite);
    if (title && frame) title.spriteFrame = frame;
    this.setText('score$Label', '+0');
    this.setNodeActive('event_container', false);
    this.setNodeActive('end_container', false);
    // Not awaited, so a failure has to be caught here; closing the view keeps the player from
    // being stuck in it.
    this.run().catch((error: unknown) => {
      Logger.error('The animation of the van failed.', error);
      this.viewController?.hideView();
    });
  }

  override onClose(): void {
    // Needed if the view closes during the drive: stops the loop sound and reports the score so
    // far.
    this.endDrive();
    const from = this.boundNode.worldPosition;
    if (this.score) Entry.getController('PetPassCardViewController')?.announce(this.score, from);
  }

  tap(): void {
    if (!this.isCrossing) return;
    const now = TickManager.timestamp;
    // The limit is per clock second, not per sliding second: the 11th tap in one second is
    // dropped, but ten late in one and ten early in the next all count.
    if (now > this.second) Object.assign(this, { second: now, taps: 0 });
    if (++this.taps > MAX_TAPS_PER_SECOND) {
      Logger.debug(`Pet car click limit. Click count: ${this.taps - 1}`);
      return;
    }
    const { baseScore } = this.car;
    this.score += baseScore;
    this.controller?.addTapPoints(baseScore);
    this.setText('score$Label', `+${this.score}`);
    this.pulse('score$Label', 1.2);
    this.pulse('car_click', 1.1);
    this.dropFish();
    playSound(AudioPath.CAR_CLICK);
    Logger.debug(`Pet car click. Add score ${baseScore}`);
  }

  /** Plays all steps, and stops if the view was closed during one of them. */
  private async run(): Promise<void> {
    // The methods are taken off the object here, so each needs call() to get its this back.
    for (const step of [this.showPrompt, this.driveVan, this.showTotal]) {
      await step.call(this);
      if (!this.isActive()) return;
    }
    this.viewController?.hideView();
  }

  private async showPrompt(): Promise<void> {
    const prompt = this.getNodeWithName('before_start_prompt$UIOpacity');
    const opacity = prompt?.getComponent(Opacity);
    if (!prompt || !opacity) return;
    prompt.active = true;
    opacity.opacity = 0;
    const easing = { easing: 'sineOut' } as const;
    await tween(opacity).to(0.5, { opacity: 255 }).finished();
    await tween(prompt)
      .delay(0.3)
      .to(0.4, { scale: 1.2 }, easing)
      .to(0.4, { scale: 1 }, easing)
      .to(0.4, { scale: 1.2 }, easing)
      .to(0.4, { scale: 1 }, easing)
      .delay(0.4)
      .finished();
    if (this.isActive()) prompt.active = false;
  }

  private async driveVan(): Promise<void> {
    const van = this.getNodeWithName('car$UITransform');
    if (!van) return;
    // Half the view plus half the van, so that it starts and ends out of sight: a view of 750 and
    // a van of 250 give a drive from 500 to -500.
    const outsideX = (this.width + van.width) / 2;
    van.x = outsideX;
    this.setNodeActive('event_container', true);
    await delayPromise(1);
    // The view may have closed during the second of waiting. Going on would start the loop sound
    // after onClose() had stopped it.
    if (!this.isActive()) return;
    this.isCrossing = true;
    Entry.getManager(AudioManager)?.playLoopAudio(AudioPath.CAR_GO);
    await tween(van).to(this.car.duration, { x: -outsideX }).finished();
    // Comes before the pause, so that late taps no longer change the score that was reported.
    this.endDrive();
    await delayPromise(1);
  }

  private async showTotal(): Promise<void> {
    const stage = this.getNodeWithName('end_container');
    // Without points there is no total to show, and run() goes on to close the view.
    if (!this.score || !stage) return;
    this.setNodeActive('event_container', false);
    this.setText('end_score$Label', `+${this.score}`);
    stage.active = true;
    stage.scale = 0.3;
    playSound(AudioPath.PB_LEVEL_SHOW);
    playSound(AudioPath.CAT_EAT);
    await tween(stage).to(0.3, { scale: 2 }, { easing: 'backOut' }).delay(1).to(0.3, { scale: 0.3 }).finished();
  }

  private get controller(): PetEventViewController | undefined {
    return this.viewController as PetEventViewController | undefined;
  }

  private endDrive(): void {
    this.isCrossing = false;
    Entry.getManager(AudioManager)?.stopLoopAudio(AudioPath.CAR_GO);
    if (this.hasEnded) return;
    this.hasEnded = true;
    this.controller?.onVanGone(this.score, this.car.type);
  }

  private pulse(name: 'score$Label' | 'car_click', scale: number): void {
    const node = this.getNodeWithName(name);
    if (!node) return;
    // Quick taps interrupt the last pulse. Both target scales are absolute, so the node still
    // returns to 1.
    engine.tweens.stopAllByTarget(node);
    tween(node).to(0.1, { scale }).to(0.1, { scale: 1 }).start();
  }

  /** Animates a fish from the van to the icon beside the points. */
  private dropFish(): void {
    const [stage, van, target] = [
      this.getNodeWithName('event_container'),
      this.getNodeWithName('car$UITransform'),
      this.getNodeWithName('icon$Sprite'),
    ];
    const picture = target?.getComponent(Sprite)?.spriteFrame;
    if (!stage || !van || !target || !picture) return;
    const fish = this.unusedFish.pop() ?? new Node('fish');
    // Only a new fish has no parent; a reused one keeps its picture and its place in the scene.
    if (!fish.parent) {
      fish.addComponent(Sprite).spriteFrame = picture;
      stage.addChild(fish);
    }
    const to = stage.toLocal(target.worldPosition);
    // Starts up to 70 to the left or right of the van. This has to come before the tween, which
    // reads the new y for its rise of 50.
    Object.assign(fish, { active: true, x: van.x + (Math.random() - 0.5) * 140, y: van.y + 230, scale: 0.3 });
    tween(fish)
      .to(0.3, { scale: 1, y: fish.y + 50 })
      .delay(0.2)
      .to(0.4, { x: to.x, y: to.y }, { easing: 'sineOut' })
      .call(() => {
        // Free again after 0.3 + 0.2 + 0.4 = 0.9 seconds, so at ten taps per second about nine
        // fish are in flight.
        fish.active = false;
        this.unusedFish.push(fish);
      })
      .start();
  }
}
