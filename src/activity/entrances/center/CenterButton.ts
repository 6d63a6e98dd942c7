import { registerClass } from '#framework/registry';
import { TickManager } from '#framework/TickManager';
import { ChildView } from '#framework/views/ChildView';
import { FigureLoader } from '../list/FigureLoader';
import type { CenterBtnData } from './CenterBtnData';

/** The large entrance in the corner of the main screen. */
@registerClass('CenterButton')
export class CenterButton extends ChildView {
  private data: CenterBtnData | undefined;
  private figure: FigureLoader | undefined;
  /**
   * Path of the current event's skeleton. Empty until the skeleton is loaded. Until then, the button's node is
   * inactive, so that players can't tap a button that they don't see.
   */
  private loadedPath = '';
  /** False while the button must stay hidden. */
  private isAllowed = true;
  private timer = 0;

  override onInit(): void {
    const node = this.getNodeWithName('spine');
    this.figure = node && new FigureLoader(node);
    this.addClickEventListener(this.boundNode, () => this.data?.onClickHandle());
  }

  override onDestroy(): void {
    this.figure?.clear();
  }

  setData(data: CenterBtnData): void {
    this.data = data;
    this.upLoad();
  }

  setVisible(show: boolean): void {
    this.isAllowed = show;
    this.updateVisible();
  }

  /** Updates the large button for the current event. Hides the button if no event is visible. */
  upLoad(): void {
    const info = this.data?.isVisible() ? this.data.getSpineData() : undefined;
    const path = info ? `${info.path}${info.fileName}` : '';
    if (path !== this.loadedPath) this.loadedPath = '';
    this.updateVisible();
    if (!info) {
      this.figure?.clear();
      return;
    }
    void this.figure?.show(path, info.anim).then((shows) => {
      if (!shows) return;
      this.loadedPath = path;
      this.updateVisible();
    });
  }

  private updateVisible(): void {
    const shows = this.loadedPath !== '' && this.isAllowed && (this.data?.isVisible() ?? false);
    this.boundNode.active = shows;
    this.timerManager?.cancel(this.timer);
    this.timer = shows ? this.loopCall(0, 1, this.tick) : 0;
  }

  private tick(): void {
    const { data } = this;
    const run = data?.activity;
    const isOver = run?.isOnlineButClose() ?? false;
    const left = data?.getCountDownInterval() ?? 0;
    this.setNodeActive('layout', isOver || left > 0);
    this.setNodeActive('open_soon', run?.isOnlineButNotOpen() ?? false);
    this.setNodeActive('online_but_close', isOver);
    this.setNodeActive('timeLabel', !isOver);
    if (!isOver) this.setText('timeLabel', TickManager.formatActivityButtonTime(left));
  }
}
