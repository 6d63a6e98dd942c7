/*
 * Places a tap area and a speech bubble over a spot in the room, and shows them only during a
 * certain span of building. The owner sets `roomId`, then calls `setData`, which positions the
 * nodes, and then `refresh`, which decides on visibility. A tap plays the bubble with a random
 * text. Instances are reused for other rooms after `clean`.
 */
import { Button } from '#engine/components/Button';
import { engine } from '#engine/Engine';
import { tween } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { GameModule } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { ChildView } from '#framework/views/ChildView';
import { i18nLabel } from '#framework/widgets/i18nLabel';
import { RoomInfoProvider } from '../config/RoomInfoProvider';
import type { RoomObjectThink } from '../parts/RoomObjectThink';

/** An area of the room that shows a speech bubble when the player taps it. */
@registerClass('RoomThinkView')
export class RoomThinkView extends ChildView {
  roomId = '';
  private think: RoomObjectThink | undefined;

  override onInit(): void {
    this.addClickEventListener(this.getComponentWithName('click_btn', Button), () => {
      if (this.think?.labelKeys.length) void this.playThinkAnim();
    });
  }

  setData(think: RoomObjectThink): void {
    this.think = think;
    this.updateView();
  }

  updateView(): void {
    const { think } = this;
    const background = this.getNodeWithName('think_bg');
    const button = this.getNodeWithName('click_btn');
    const bubble = this.getNodeWithName('container');
    if (!think || !background || !button || !bubble) return;
    background.scaleX = think.direction > 0 ? -1 : 1;
    const { x, y, width, height } = think.clickWorldRect;
    button.size = { width, height };
    // The rectangle starts at its corner, but the button is placed by its centre: x 100 and width
    // 60 give 130.
    button.position = this.boundNode.toLocal({ x: x + width / 2, y: y + height / 2 });
    bubble.position = this.boundNode.toLocal(think.thinkNodePosition);
  }

  refresh(): void {
    this.hideBubble();
    const { think } = this;
    const built = this.builtIds;
    // Visible from the build of `appearNode`, or from the beginning if there is none, until
    // `disappearNode` is built.
    const due =
      think !== undefined &&
      !built.includes(think.disappearNode) &&
      (!think.appearNode || built.includes(think.appearNode));
    if (due) this.show();
    else this.hide();
  }

  /** Shows a random text for a moment. */
  async playThinkAnim(): Promise<void> {
    // Ends a bubble that is still open, so that the tween of an earlier tap can't close the new
    // one too soon.
    this.hideBubble();
    const bubble = this.getNodeWithName('container');
    const label = this.getComponentWithName('content', i18nLabel);
    if (!bubble) return;
    if (label) label.string = this.think?.randomText() ?? '';
    bubble.active = true;
    bubble.scale = 0.4;
    await tween(bubble)
      .to(0.2, { scale: 1 })
      .delay(2)
      .call(() => {
        bubble.active = false;
      })
      .start()
      .finished();
  }

  clean(): void {
    this.roomId = '';
    this.think = undefined;
    this.hideBubble();
    this.hide();
  }

  private hideBubble(): void {
    const bubble = this.getNodeWithName('container');
    if (!bubble) return;
    engine.tweens.stopAllByTarget(bubble);
    bubble.active = false;
  }

  private get builtIds(): readonly string[] {
    const module = RoomInfoProvider.currentGameModule;
    const byCupStars = RoomInfoProvider.getBuildStar(module, this.roomId) === ResourceType.CupStar;
    // Built ids count only if the room and the current module agree on cup stars. For a cup room
    // seen from the main game the list is empty, so only thoughts without `appearNode` are shown.
    return byCupStars === (module === GameModule.Cup) ? RoomInfoProvider.getUnlockedObjectIds(module) : [];
  }
}
