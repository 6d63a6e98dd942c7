/*
 * Shows a large figure with a name and a line of text, and closes when the player taps on. Opening
 * starts two independent sequences, one for the figure and its voice and one for the text panel,
 * which unlocks the buttons when it has faded in. Leaving plays the exit animation before the
 * controller hides the view.
 */
import { Opacity } from '#engine/components/Opacity';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import { tween } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/sound/playSound';
import { BaseView } from '#framework/views/BaseView';
import { i18nLabel } from '#framework/widgets/i18nLabel';
import { type Drawing, DrawingAnimations, type NpcDrawingViewController } from './NpcDrawingViewController';

@registerClass('NpcDrawingView')
export class NpcDrawingView extends BaseView<'gameassets/-views/drawing/npc_drawing_view'> {
  override onInit(): void {
    for (const name of ['next_btn', 'big_next_btn'] as const) {
      this.addClickEventListenerByName(name, () => void this.leave());
    }
  }

  override onOpen(drawing: Drawing): void {
    playSound(AudioPath.POPUP_SHOW);
    const name = this.getComponentWithName('name', Sprite);
    if (name) name.spriteFrame = drawing.name;
    const words = this.getComponentWithName('content', i18nLabel);
    if (words) words.string = drawing.content;
    void this.enter(drawing);
    void this.speak();
  }

  override onDestroy(): void {
    (this.viewController as NpcDrawingViewController).viewDidDestroy();
  }

  private async enter({ spine, audio }: Drawing): Promise<void> {
    const figure = this.getComponentWithName('npc', Skeleton);
    if (!figure) return;
    figure.data = spine;
    const end = figure.play(DrawingAnimations.Enter);
    // The idle loop is queued before the wait, so it follows the entrance without a gap.
    figure.addAnimation(DrawingAnimations.Idle, true);
    // The voice is left out if the entrance did not run to its end, for example because the player
    // has already left and the exit animation replaced it.
    if ((await end) === 'finished' && audio) playSound(audio);
  }

  private async speak(): Promise<void> {
    this.showButtons(false);
    const panel = this.getComponentWithName('dialog', Opacity);
    if (panel) {
      panel.opacity = 100;
      await tween(panel).to(0.4, { opacity: 255 }).finished();
    }
    // The view can be closed during the fade of 0.4 seconds, and its nodes must not be touched
    // after that.
    if (this.isValid()) this.showButtons(true);
  }

  private async leave(): Promise<void> {
    // Hiding the buttons first keeps a second tap from starting the exit again.
    this.showButtons(false);
    const panel = this.getComponentWithName('dialog', Opacity);
    // The panel fades beside the exit animation and is not awaited. Only the figure decides when
    // the view is hidden, and without a figure this happens almost at once.
    if (panel) void tween(panel).to(0.1, { opacity: 0 }).finished();
    await this.getComponentWithName('npc', Skeleton)?.play(DrawingAnimations.Exit);
    this.viewController?.hideView();
  }

  private showButtons(isShown: boolean): void {
    for (const name of ['next_btn', 'big_next_btn'] as const) this.setNodeActive(name, isShown);
  }
}
