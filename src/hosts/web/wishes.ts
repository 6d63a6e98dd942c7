import { PlayerManager } from '#data/PlayerManager';
import { inspection } from '#engine/inspection';
import { EventName } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';

const QUERY = 'wish';
const CHECK_INTERVAL_MS = 200;

/**
 * Sets resources and fields of the save from the page's address, to try out an event: "?wish=Shell=300" or
 * "?wish=balloonData.scorePool=900". Add "&wish=..." for each further value.
 * Waits until the game has started.
 */
export async function grantWishes(): Promise<void> {
  const address = new URL(location.href);
  const wishes = address.searchParams.getAll(QUERY);
  if (!wishes.length) return;
  while (!inspection.state().started) await new Promise((done) => setTimeout(done, CHECK_INTERVAL_MS));
  for (const wish of wishes) {
    const [, name = '', value = ''] = /^([\w.]+)=(.*)$/.exec(wish) ?? [];
    const isGranted = name.includes('.') ? setField(name.split('.'), value) : setResource(name, Number(value));
    if (!isGranted) console.error(`"${wish}" is neither a resource nor a field of the save, or its event is not open.`);
  }
  for (const event of [EventName.UPDATE_BUTTONS, EventName.REFRESH_TASK_TEMP_VIEW]) {
    Entry.getManager(EventManager)?.dispatchEvent(event);
  }
  PlayerManager.sync();
  // A reload must not set the values again.
  address.searchParams.delete(QUERY);
  history.replaceState(history.state, '', address);
}

function setResource(name: string, amount: number): boolean {
  const type = ResourceType[name as keyof typeof ResourceType];
  const resources = PlayerManager.instance?.userResData;
  if (type === undefined || !Number.isInteger(amount)) return false;
  const difference = amount - (resources?.getResourceByType(type) ?? 0);
  if (difference > 0) resources?.addResource(type, difference, { isNotShowAnimation: true });
  else resources?.minusResource(type, -difference);
  return true;
}

/** Sets a field of the save or of an event's record. `names` is the path to the field. */
function setField(names: readonly string[], value: string): boolean {
  const save = PlayerManager.instance?.userData;
  const getField = (holder: unknown, name: string): unknown =>
    typeof holder === 'object' && holder !== null ? Reflect.get(holder, name) : undefined;
  const [first = '', ...rest] = names;
  const last = rest.pop() ?? '';
  const record = rest.reduce(getField, getField(save?.activityData, first) ?? getField(save, first));
  const currentValue = getField(record, last);
  if (typeof record !== 'object' || record === null || currentValue === undefined) return false;
  return Reflect.set(record, last, typeof currentValue === 'string' ? value : JSON.parse(value));
}
