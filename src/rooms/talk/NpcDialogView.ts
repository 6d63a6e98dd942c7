/*
 * Plays the lines of one talk in order, with the speaker's figure behind a text panel. A line is
 * taken from a private queue, waits a limited time for its skeleton, then gets its texts, position
 * and panel. After that a tap or, in an automatic talk, a short pause leads to the next line. When
 * the queue is empty, the view hides itself, which lets its controller end the talk. Loading can
 * outlast a line, so a skeleton is used only while its own line is still the current one.
 */
import { Opacity } from '#engine/components/Opacity';
import { Skeleton } from '#engine/components/Skeleton';
import { Widget } from '#engine/components/Widget';
import { engine } from '#engine/Engine';
import { tween } from '#engine/Tween';
import { waitAtMost } from '#framework/async/waitAtMost';
import { registerClass } from '#framework/classes/registry';
import { Logger } from '#framework/host/Logger';
import { delayPromise } from '#framework/utils/GameUtils';
import { BaseView } from '#framework/views/BaseView';
import { i18nLabel } from '#framework/widgets/i18nLabel';
import {
  type Dialog,
  type DialogLine,
  NpcDialogLocation,
  type NpcDialogViewController,
} from './NpcDialogViewController';
import { nameKeyOf } from './nameKeyOf';

const SPEAKER_SCALE = 1.5;
/** Distance between the speaker and the edge of the screen. */
const SPEAKER_MARGIN = 85;
const NAME_MARGIN = 120;
/** After this many seconds, the text appears even if its speaker is still loading. */
const SPEAKER_TIMEOUT_SECONDS = 4;
const READING_SECONDS = 1.5;
const IDLE_ANIMATION = 'NormalIdle1';

/** Shows a talk line by line. The speaker is behind the text. */
@registerClass('NpcDialogView')
export class NpcDialogView extends BaseView {
  private lines: DialogLine[] = [];
  private auto = false;
  private hasPanel = false;
  /** The current line. It can change while the speaker of an earlier line is still loading. */
  private currentLine: DialogLine | undefined;

  override viewPrefabDirectory(): string {
    return 'remote/-dialog/view/prefab/';
  }

  override onInit(): void {
    for (const name of ['next_btn', 'big_next_btn']) this.addClickEventListenerByName(name, () => this.next());
  }

  override onOpen({ lines, auto }: Dialog): void {
    // `next()` removes lines from the front, so it needs its own copy; the caller's array stays
    // complete.
    this.lines = [...lines];
    this.auto = auto;
    // The same view is opened again for later talks. Without this reset, their panel would appear
    // without the fade.
    this.hasPanel = false;
    this.next();
  }

  private next(): void {
    // The buttons stay hidden until the line is completely shown, so a tap cannot call `next()` in
    // the middle of a line.
    this.showButtons(false);
    const line = this.lines.shift();
    if (!line) {
      this.viewController?.hideView();
      return;
    }
    // A line that fails is logged and skipped, so that the talk still reaches its end and later
    // talks are not held up.
    this.showLine(line).catch((error: unknown) => {
      Logger.error(`The line ${line.dialogKey} of a talk failed.`, error);
      this.next();
    });
  }

  private async showLine(line: DialogLine): Promise<void> {
    this.currentLine = line;
    this.setNodeActive('npc', false);
    if (!this.hasPanel) this.setNodeActive('dialog', false);
    // The limit ends only the waiting. `loadSpeaker()` continues and can still fill in the figure
    // while the text is already visible.
    await waitAtMost(SPEAKER_TIMEOUT_SECONDS, `The speaker ${line.npcName}`, this.loadSpeaker(line)).catch(
      (error: unknown) => Logger.warn(`The speaker ${line.npcName} could not be loaded.`, error),
    );
    if (!this.isActive() || this.currentLine !== line) return;
    this.showTexts(line);
    this.layOut(line);
    await this.showPanel();
    if (line.npcName) this.getComponentWithName('npc', Skeleton)?.setAnimation(IDLE_ANIMATION, true);
    if (!this.auto) {
      this.showButtons(true);
      return;
    }
    await delayPromise(READING_SECONDS);
    if (this.isActive() && this.currentLine === line) this.next();
  }

  private async loadSpeaker(line: DialogLine): Promise<void> {
    const data = await (this.viewController as NpcDialogViewController).loadNpcSpine(line.npcName);
    // The view may be gone or show another line by now. A late skeleton must not replace the
    // figure of that line.
    const speaker = this.isValid() && this.currentLine === line && this.getComponentWithName('npc', Skeleton);
    if (!data || !speaker) return;
    speaker.data = data;
    // If the speaker is already visible, its animation must start again, because the new `data` has ended it.
    if (speaker.node.activeInHierarchy) speaker.setAnimation(IDLE_ANIMATION, true);
  }

  private showTexts({ npcName, dialogKey }: DialogLine): void {
    const label = this.getComponentWithName('content', i18nLabel);
    const name = this.getComponentWithName('name', i18nLabel);
    if (label) label.string = dialogKey;
    if (name) name.string = nameKeyOf(npcName);
  }

  private layOut({ location, npcName }: DialogLine): void {
    const hasSpeaker = location !== NpcDialogLocation.NONE;
    this.setNodeActive('npc', hasSpeaker);
    this.setNodeActive('name_bg', hasSpeaker && nameKeyOf(npcName) !== '');
    // Scale and margins keep the values of the previous speaker, because the hidden nodes do not
    // show them.
    if (!hasSpeaker) return;
    const isLeft = location === NpcDialogLocation.LEFT;
    const speaker = this.getNodeWithName('npc');
    // A negative `scaleX` mirrors the figure, so speakers on the left and on the right face
    // opposite ways.
    if (speaker) Object.assign(speaker, { scaleX: isLeft ? SPEAKER_SCALE : -SPEAKER_SCALE, scaleY: SPEAKER_SCALE });
    this.align('npc', isLeft, SPEAKER_MARGIN);
    this.align('name_bg', isLeft, NAME_MARGIN);
  }

  private align(name: string, left: boolean, margin: number): void {
    const widget = this.getComponentWithName(name, Widget);
    if (!widget) return;
    // Clears the opposite side too, otherwise the margin of a speaker on the other side would
    // still apply.
    widget.left = left ? margin : undefined;
    widget.right = left ? undefined : margin;
    widget.updateAlignment();
  }

  /** Fades in the text panel with the first line. For later lines it stays visible. */
  private async showPanel(): Promise<void> {
    this.setNodeActive('dialog', true);
    const panel = this.getComponentWithName('dialog', Opacity);
    if (!panel) return;
    engine.tweens.stopAllByTarget(panel);
    // The first line fades from 100 to 255 in 0.4 seconds; later lines are at 255 at once.
    panel.opacity = this.hasPanel ? 255 : 100;
    if (this.hasPanel) return;
    this.hasPanel = true;
    await tween(panel).to(0.4, { opacity: 255 }).finished();
  }

  private showButtons(shown: boolean): void {
    this.setNodeActive('next_btn', shown);
    this.setNodeActive('big_next_btn', shown);
  }
}
