import { viewController } from '#framework/decorators';
import { Entry } from '#framework/Entry';
import { registerClass } from '#framework/registry';
import { BaseView } from '#framework/views/BaseView';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { EnActivityType } from '#schema/pb';
import type { Activity } from '../Activity';
import type {} from '../ActivityManager';
import { registerPopup } from '../popups/Popup';
import { isInMainModule } from '../popups/where';
import { countDown } from './countDown';
import { goToBoard } from './goToBoard';
import type { SeenInRun } from './SeenInRun';

/** What the window says, when, and whether this was said in the present run. */
interface Face {
  isDue(): boolean;
  readonly seen: SeenInRun;
}

export interface OpeningPage {
  /** Where its template lies; `eventWindow` of the prefab kit makes one. */
  readonly folder: string;
  readonly event: EnActivityType;
  /** Its place in popups/flows.ts. */
  readonly popup: string;
  /** The event can be played. */
  readonly opens: Face;
  /** It is over: `shows` fills the labels of "off_line_layer". */
  readonly ends?: Face & { shows(): Readonly<Record<string, number | string>> };
}

/** Introduces a live event, and may look back on it when it is over; it opens by itself, once for each. */
export abstract class OpeningPageController extends BaseViewController {}

/** "XOpenView" with its "XOpenViewController". */
export function registerOpeningPage(name: string, page: OpeningPage): void {
  const controller = `${name}Controller`;
  registerClass(name)(
    class extends OpeningPageView {
      protected readonly page = page;
    },
  );
  viewController(controller)(class extends OpeningPageController {});
  const isDue = (face: Face | undefined) => face !== undefined && !face.seen.isSeen && face.isDue();
  registerPopup(page.popup, {
    view: controller,
    ends: 'endWhenClosed',
    isDue: () => isInMainModule() && (isDue(page.opens) || isDue(page.ends)),
  });
}

abstract class OpeningPageView extends BaseView {
  protected abstract readonly page: OpeningPage;

  viewPrefabDirectory(): string {
    return this.page.folder;
  }

  override onInit(): void {
    this.addClickEventListenerByName('goto_btn', () => this.viewController?.hideView(goToBoard));
    this.addClickEventListenerByName('over_btn', () => this.viewController?.hideView());
    countDown(this, this.run);
  }

  override onOpen(): void {
    const { ends } = this.page;
    const isOver = ends !== undefined && (this.run?.isOnlineButClose() ?? false);
    for (const name of ['open_layer', 'goto_btn']) this.setNodeActive(name, !isOver);
    this.setNodeActive('off_line_layer', isOver);
    for (const [label, value] of Object.entries(isOver ? ends.shows() : {})) this.setText(label, value);
    if (isOver) ends.seen.mark();
  }

  override onClose(): void {
    this.page.opens.seen.mark();
  }

  private get run(): Activity | undefined {
    return Entry.getManager('ActivityManager')?.getActivityByType(this.page.event);
  }
}
