import { ResourceType } from '#framework/ResourceDefine';

const GOODS = {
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
type Goods = keyof typeof GOODS;

const option = { type: 'string' } as const;

/**
 * `--hearts 300 --shells 40 --record balloonData.scorePool=900`: what an event in which somebody looks around shall have
 * already. A record is named by its field in the save.
 */
export const EVENT_OPTIONS = {
  ...(Object.fromEntries(Object.keys(GOODS).map((name) => [name, option])) as Record<Goods, typeof option>),
  record: { type: 'string', multiple: true },
} as const;

type Words = { readonly [Name in Goods]?: string | undefined } & { readonly record?: readonly string[] | undefined };

/** The page's address with all that was wished for: the events themselves have to begin first. */
export function withWishes(address: string, words: Words): string {
  const page = new URL(address);
  for (const [name, type] of Object.entries(GOODS)) {
    const amount = words[name as Goods];
    if (amount !== undefined) page.searchParams.append('wish', `${ResourceType[type]}=${amount}`);
  }
  for (const field of words.record ?? []) page.searchParams.append('wish', field);
  return page.href;
}
