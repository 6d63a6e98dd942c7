import { viewController } from '#framework/decorators';
import { BaseViewController } from '#framework/views/BaseViewController';
import { showAndWait } from '#framework/views/showAndWait';
import type { EventNewsView } from './EventNewsView';
import type { News, Notice } from './tellNews';

/** Shows the notices of live events one after another, each to its end. */
@viewController('EventNewsViewController')
export class EventNewsViewController extends BaseViewController<EventNewsView> {
  private last: Promise<void> = Promise.resolve();
  private tellShown = (): void => undefined;

  tell(news: News): Notice {
    let state: 'waits' | 'shows' | 'over' = 'waits';
    let tellShown = (): void => undefined;
    const shown = new Promise<void>((resolve) => {
      tellShown = resolve;
    });
    const gone = this.last.then(async () => {
      if (state === 'waits') {
        state = 'shows';
        this.tellShown = tellShown;
        await showAndWait(this, news);
      }
      state = 'over';
      tellShown();
    });
    const end = (): void => {
      if (state === 'shows') this.hideView();
      state = 'over';
    };
    this.last = gone;
    return { shown, gone, end };
  }

  override viewDidAppear(): void {
    this.tellShown();
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    EventNewsViewController: EventNewsViewController;
  }
}
