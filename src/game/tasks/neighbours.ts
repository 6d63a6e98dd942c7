import { Entry } from '#framework/Entry';

export const inCupModule = (): boolean => Entry.getManager('TabBarManager')?.isInCupModule ?? false;
