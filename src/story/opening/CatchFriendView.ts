/*
 * Plays the search of the bedroom as one fixed sequence of awaited steps: the door opens, the
 * player looks under the quilt, then searches the rest of the room, and the scene ends with a
 * scolding. Large drawings with a spoken line separate the parts, and plot reports 3 to 7 are sent
 * in that order. Each hiding place is shown by moving and scaling the same content node, so these
 * looks go through a queue. onInit must run first, because it hides the marks and buttons that the
 * steps reveal later.
 */
import { Opacity } from '#engine/components/Opacity';
import { Skeleton } from '#engine/components/Skeleton';
import { ZERO } from '#engine/math';
import { tween } from '#engine/Tween';
import { AsyncQueue } from '#framework/async/AsyncQueue';
import { Entry } from '#framework/Entry';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/sound/playSound';
import { delayPromise } from '#framework/utils/GameUtils';
import { FitScreen } from '#framework/widgets/FitScreen';
import { SpineExtender } from '#framework/widgets/SpineExtender';
import { play, popUp, reportPlot, StorySceneView } from './StorySceneView';

const ZOOM_SCALE = 1.8;
const HEROINE_NAME = 'Amy';

type HidingPlace = 'quilt_btn' | 'curtain_btn' | 'sofa_btn';
type Actor = 'bg' | 'friend' | 'quilt' | 'curtain' | 'cat' | 'sofa' | 'guest' | 'wrong' | 'right';

/** Second scene: the player searches the bedroom. */
export class CatchFriendView extends StorySceneView<'remote/-story/scene2/story'> {
  /** Shows the tapped hiding places one after another, even if the player taps quickly. */
  private readonly lookQueue = new AsyncQueue('A look');

  override onInit(): void {
    for (const name of ['wrong', 'right', 'dialog', 'quilt_btn', 'curtain_btn', 'sofa_btn'] as const) {
      this.setNodeActive(name, false);
    }
    // Neither this nor the loops below are awaited. They only give the figures a state to be in
    // until their step of the story comes.
    void play(this.actor('friend'), 'StartUneasy', 'StartIdle');
    this.actor('quilt')?.setAnimation('idle1', true);
    this.actor('guest')?.setAnimation('fear', true);
    // Holds the background in the first pose of the animation that openDoor plays later, so the
    // door does not jump when it starts.
    this.getComponentWithName('bg', SpineExtender)?.setToAnimationStartPose('OpenTheDoor');
  }

  override async present(): Promise<void> {
    await delayPromise(1.5);
    await this.openDoor();
    await this.showDrawing('Doubt', 'novice_story_2', AudioPath.GIRL_CONFUSE);
    reportPlot(3);
    await this.searchBed();
    await this.searchRoom();
    await this.showDrawing('Angry', 'novice_story_6', AudioPath.GIRL_ANGRY);
    reportPlot(6);
    await this.scold();
    await this.showDrawing('Cry', 'novice_story_7', AudioPath.GIRL_CRY);
    reportPlot(7);
    await delayPromise(1);
    await this.stage.sceneWillChange(0.1);
  }

  private async openDoor(): Promise<void> {
    const cover = this.getComponentWithName('mask', Opacity);
    // The fade must finish before the mask is switched off, otherwise the room would appear
    // suddenly.
    if (cover) await tween(cover).to(0.2, { opacity: 0 }).finished();
    this.setNodeActive('mask', false);
    playSound(AudioPath.DOOR_OPEN);
    await play(this.actor('bg'), 'OpenTheDoor', 'diaodeng');
  }

  private async searchBed(): Promise<void> {
    const quilt = this.getNodeWithName('quilt_btn');
    // Not awaited, so the wait for the tap begins while the dialog is still appearing.
    void popUp(this.getNodeWithName('dialog'));
    if (quilt) await this.waitForTap(quilt);
    this.setNodeActive('dialog', false);
    this.actor('friend')?.setAnimation('Book', true);
    playSound(AudioPath.QUILT_PULL);
    reportPlot(4);
    await play(this.actor('quilt'), 'Show', 'idle2');
    await this.lookAt('quilt_btn', 'wrong');
  }

  /** The search ends at the sofa. The player can look behind the curtain before, but does not have to. */
  private async searchRoom(): Promise<void> {
    this.setNodeActive('curtain_btn', true);
    this.setNodeActive('sofa_btn', true);
    let behindCurtain: Promise<void> | undefined;
    this.addClickEventListenerByName('curtain_btn', () => {
      // Keeps the first promise, so another tap cannot start the search again. The same promise is
      // awaited at the end of the method.
      behindCurtain ??= this.searchCurtain();
    });
    await this.waitForClick(this.getNodeWithName('sofa_btn'));
    // Hiding both buttons ends the choice: once the sofa is tapped, a search behind the curtain
    // can no longer begin.
    this.setNodeActive('sofa_btn', false);
    this.setNodeActive('curtain_btn', false);
    playSound(AudioPath.SOFA_MOVE);
    playSound(AudioPath.MISTRESS_SURPRISED);
    void play(this.actor('guest'), 'find', 'fear');
    reportPlot(5);
    await play(this.actor('sofa'), 'Show');
    await this.lookAt('sofa_btn', 'right');
    // A search behind the curtain may still be running or waiting in the queue, and the scene must
    // not go on in the middle of it. If the player never tapped the curtain, this is undefined and
    // the method continues.
    await behindCurtain;
  }

  private async searchCurtain(): Promise<void> {
    this.setNodeActive('curtain_btn', false);
    playSound(AudioPath.CURTAIN_PULL);
    playSound(AudioPath.FISH_WAVE);
    void play(this.actor('cat'), 'Show', 'idle');
    await play(this.actor('curtain'), 'Show', 'idle2');
    // The look is queued only after the curtain has opened. If the sofa is tapped meanwhile, the
    // look whose animation ends first is shown first, whatever the order of the taps.
    await this.lookAt('curtain_btn', 'wrong');
    this.actor('bg')?.setAnimation('idle', true);
  }

  private async scold(): Promise<void> {
    // There is no zoom back afterwards, so the last drawing and the change of scene happen with
    // the room still enlarged.
    await this.zoomTo('slap_btn');
    playSound(AudioPath.PLAYBOY_SLAPPED);
    await play(this.actor('friend'), 'hit', 'HitIdle');
  }

  private lookAt(place: HidingPlace, mark: 'wrong' | 'right'): Promise<void> {
    // Zooming in, marking and zooming back are one job in the queue. As separate jobs, two looks
    // could mix and pull the room in different directions.
    return this.lookQueue.enqueue(async () => {
      await this.zoomTo(place);
      await this.showMark(place, mark);
      await this.zoomBack();
    });
  }

  private async showMark(place: HidingPlace, mark: 'wrong' | 'right'): Promise<void> {
    const [markNode, placeNode] = [this.getNodeWithName(mark), this.getNodeWithName(place)];
    if (!markNode || !placeNode) return;
    // There is one node for each kind of mark, so it is moved to the button of the current place
    // before it becomes visible.
    markNode.position = placeNode.position;
    markNode.active = true;
    playSound(mark === 'right' ? AudioPath.PUZZLE_DONE : AudioPath.ANSWER_WRONG);
    await play(this.actor(mark), 'Show');
    this.setNodeActive(mark, false);
  }

  /** Zooms in on the part of the room where this button is. */
  private zoomTo(place: HidingPlace | 'slap_btn'): Promise<void> {
    // The room moves against the position of the button. With a button at (200, -100) and a screen
    // scale of 1.5, the room goes to (-300, 150) and its scale becomes 1.5 * 1.8 = 2.7. If the
    // button is missing, the room is enlarged without an offset.
    const { x = 0, y = 0 } = this.getNodeWithName(place)?.position ?? {};
    return this.move({ x: -x * this.screenScale, y: -y * this.screenScale }, ZOOM_SCALE);
  }

  private zoomBack(): Promise<void> {
    return this.move(ZERO, 1);
  }

  private async move(position: { readonly x: number; readonly y: number }, zoom: number): Promise<void> {
    const room = this.getNodeWithName('content');
    // The zoom is relative to the scale that fits the screen, so zoom 1 returns to the normal size
    // and not to a scale of 1.
    if (room)
      await tween(room)
        .to(0.5, { ...position, scale: this.screenScale * zoom })
        .finished();
    await delayPromise(0.2);
  }

  private get screenScale(): number {
    return this.getComponentWithName('content', FitScreen)?.scale.x ?? 1;
  }

  private showDrawing(mood: string, textKey: string, sound: string): Promise<void> {
    const drawings = Entry.getController('NpcDrawingViewController');
    // Turns the callback of the controller into a promise, so present can wait for the drawing.
    // Without the controller it resolves immediately and the story goes on.
    return new Promise((resolve) => {
      if (drawings) drawings.showDrawing(HEROINE_NAME, mood, textKey, sound, resolve);
      else resolve();
    });
  }

  private actor(name: Actor): Skeleton | undefined {
    return this.getComponentWithName(name, Skeleton);
  }
}
