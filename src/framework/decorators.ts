import { type NewClass, registerClass } from './registry';

/** The classes that start-up creates behind those of the game's lists, in the order in which they were defined. */
export const ManagerNames: string[] = [];
export const ControllerNames: string[] = [];
export const ViewControllerNames: string[] = [];

export let MainGameEntryClassName = '';

const listed = (list: string[]) => (name: string) => (type: NewClass) => {
  registerClass(name)(type);
  if (!list.includes(name)) list.push(name);
};

export const manager = listed(ManagerNames);
export const controller = listed(ControllerNames);
export const viewController = listed(ViewControllerNames);

/** Marks the one game class, which is also registered under this name; the last mark counts. */
export const main = (name: string) => (_type: NewClass) => {
  MainGameEntryClassName = name;
};
