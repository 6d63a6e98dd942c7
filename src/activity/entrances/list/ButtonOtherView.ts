/*
 * Shows either a skeleton or a remote picture for an entrance, with the skeleton taking
 * precedence. `updateView` chooses between them, and `showFigure` applies the scale, position and
 * skin once `FigureLoader` has the file. The wait for the skeleton goes through `trackLoading`, so
 * `whenLoaded` includes it, up to the timeout.
 */
import { Skeleton } from '#engine/components/Skeleton';
import { type Point, ZERO } from '#engine/math';
import { waitAtMost } from '#framework/async/waitAtMost';
import { registerClass } from '#framework/classes/registry';
import { RemoteSprite } from '#framework/widgets/RemoteSprite';
import { PlatformManager } from '#platform/PlatformManager';
import type { ButtonSpineInfo } from '../ButtonDefine';
import { BaseButtonView } from './BaseButtonView';
import { FigureLoader } from './FigureLoader';

const FIGURE_FOLDER = 'remote/-activity/entrybuttons-j/spine/';
/** Timeout in seconds for the skeleton of an entrance. Afterwards, the entrance can appear without it. */
const FIGURE_TIMEOUT_SECONDS = 5;

/** False if the platform shows flat pictures instead of skeletons. */
export const areFiguresEnabled = (): boolean => PlatformManager.instance.platform?.enableBtnSpine() ?? true;

/** The part of an entrance that shows its skeleton. */
@registerClass('ButtonOtherView')
export class ButtonOtherView extends BaseButtonView {
  private figure: FigureLoader | undefined;
  private defaultPosition: Point = ZERO;
  private defaultScale = 1;

  override onInit(): void {
    const node = this.getNodeWithName('spine');
    if (!node) return;
    this.figure = new FigureLoader(node);
    // Kept from the template, because `showFigure` overwrites both values on the node.
    this.defaultPosition = node.position;
    this.defaultScale = node.scale;
  }

  override onDestroy(): void {
    // Releases the skeleton file, and makes a load that is still running resolve without showing
    // anything.
    this.figure?.clear();
  }

  override updateView(): void {
    const info = areFiguresEnabled() ? this.data?.getSpineData() : undefined;
    if (info)
      this.trackLoading(
        waitAtMost(FIGURE_TIMEOUT_SECONDS, `The skeleton "${info.fileName}" of an entrance`, this.showFigure(info)),
      );
    else this.figure?.clear();
    const url = info ? '' : (this.data?.getRemoteIconPath() ?? '');
    this.setNodeActive('remote_image', url !== '');
    const image = this.getComponentWithName('remote_image', RemoteSprite);
    if (image && url) image.urlPath = url;
  }

  /**
   * `path` and `fileName` are joined without a separator, so a custom `path` must end with a
   * slash.
   */
  private async showFigure({ fileName, anim, path = FIGURE_FOLDER, scale = 1, position, skin }: ButtonSpineInfo) {
    // Also stops here if a different skeleton was requested meanwhile, so an outdated request
    // can't change the scale or position.
    if (!(await this.figure?.show(path + fileName, anim))) return;
    const node = this.getNodeWithName('spine');
    const skeleton = node?.getComponent(Skeleton);
    if (!node || !skeleton) return;
    // Based on the template's scale, not the current one, so updates don't add up: 0.5 with a
    // factor of 1.2 gives 0.6 each time.
    node.scale = this.defaultScale * scale;
    node.position = position ?? this.defaultPosition;
    skeleton.skin = skin ?? 'default';
  }
}
