import { type NewClass, registerClass } from './registry';

/**
 * Names of the classes with the decorator `@manager`, in the order of their definition. The game creates one instance
 * of each class. The next two lists are for `@controller` and `@viewController`.
 */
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

/**
 * Marks the game class. It must also be registered under this name. If several classes are marked, the last one counts.
 */
export const main = (name: string) => (_type: NewClass) => {
  MainGameEntryClassName = name;
};
