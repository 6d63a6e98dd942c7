import { registerClass } from '#framework/classes/registry';
import { TickManager } from '#framework/time/TickManager';
import { ChildView } from '#framework/views/ChildView';
import { FigureLoader } from '../list/FigureLoader';
import type { CenterBtnData } from './CenterBtnData';

/** The large entrance in the corner of the main screen. */
@registerClass('CenterButton')
export class CenterButton extends ChildView {
  private data: CenterBtnData | undefined;
  private figure: FigureLoader | undefined;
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
    if (!info) this.figure?.clear();
    else {
      void this.figure?.show(`${info.path}${info.fileName}`, info.anim).then((shows) => {
        if (shows) this.updateVisible();
      });
    }
    this.updateVisible();
  }

  private updateVisible(): void {
    // Until the skeleton is loaded, players must not tap a button that they don't see.
    const isShown = this.figure?.isVisible === true && this.isAllowed && (this.data?.isVisible() ?? false);
    this.boundNode.active = isShown;
    this.timerManager?.cancel(this.timer);
    this.timer = isShown ? this.loopCall(0, 1, this.tick) : 0;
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
