import { ResourceType } from '#framework/constants/ResourceDefine';

const EVENT_RESOURCES = {
  hearts: ResourceType.Lover_star,
  shells: ResourceType.Shell,
  pickaxes: ResourceType.Pickaxe,
  dumplings: ResourceType.TangYuan,
  beans: ResourceType.GoldenPig,
  sticks: ResourceType.Hammer,
  dice: ResourceType.IceDice,
  luckydice: ResourceType.LuckyDice,
  cupstars: ResourceType.CupStar,
  bingocoins: ResourceType.BingoCoin,
  scratchcoins: ResourceType.ScratchCoin,
} as const;
type EventResource = keyof typeof EVENT_RESOURCES;

const option = { type: 'string' } as const;

/**
 * Options for the progress in events, such as `--hearts 300 --shells 40 --record balloonData.scorePool=900`. `--record`
 * changes a field of the save.
 */
export const EVENT_OPTIONS = {
  ...(Object.fromEntries(Object.keys(EVENT_RESOURCES).map((name) => [name, option])) as Record<
    EventResource,
    typeof option
  >),
  record: { type: 'string', multiple: true },
} as const;

type EventOptions = { readonly [Name in EventResource]?: string | undefined } & {
  readonly record?: readonly string[] | undefined;
};

/** Returns the address of the page with these options. The page applies them when the game has started. */
export function withEventOptions(address: string, options: EventOptions): string {
  const page = new URL(address);
  for (const [name, type] of Object.entries(EVENT_RESOURCES)) {
    const amount = options[name as EventResource];
    if (amount !== undefined) page.searchParams.append('wish', `${ResourceType[type]}=${amount}`);
  }
  for (const field of options.record ?? []) page.searchParams.append('wish', field);
  return page.href;
}
