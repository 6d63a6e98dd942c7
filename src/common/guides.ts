import { Entry } from '#framework/Entry';
import { classByName } from '#framework/registry';

type Checks = Readonly<Record<string, unknown>>;

interface Guides {
  isCheckerSatisfied(name: string): boolean;
  isExecuteForceGuide(): boolean;
  finishGuideById(id: string): void;
}

export const guideManager = (): Guides | undefined => Entry.getManagerByName<Guides>('GuideManager');

/** Offers a guide its chance; true when it has started. Without guides nothing starts. */
export function startGuide(check: string): boolean {
  const triggers = classByName('GuideTrigger') as unknown as Checks | undefined;
  const run = triggers?.[check];
  return typeof run === 'function' ? run.call(triggers) === true : false;
}
