/*
 * Sends the analytics events of a wish: which cards went in, which spares the player has, and
 * which card came out.
 */
import { trackEvent } from '#framework/hooks/trackEvent';
import type { CardData } from '../records/CardData';
import { sum } from '../records/CardGroupData';
import { countSpares } from './mats/spareCards';

const LEVELS = [1, 2, 3, 4, 5] as const;

/**
 * Builds one field per level, such as `material_card_level_1` to `material_card_level_5`. A level
 * without cards is sent as 0.
 */
const byLevel = (key: string, amount: (level: number) => number) =>
  Object.fromEntries(LEVELS.map((level) => [`${key}_${level}`, amount(level)]));

/**
 * Reports two numbers for each card level: the cards given for a wish, and the spare copies of the cards in
 * `inventory`.
 */
export function trackMaterials(materials: readonly CardData[], inventory: readonly CardData[]): void {
  const ofLevel = (cards: readonly CardData[], level: number) => cards.filter((card) => card.level === level);
  trackEvent(
    'input_material',
    byLevel('material_card_level', (level) => ofLevel(materials, level).length),
  );
  trackEvent(
    'inventory_card',
    byLevel('inventory_card_level', (level) => sum(ofLevel(inventory, level), countSpares)),
  );
}

export function trackWish(
  card: CardData,
  { isGranted, isComplete }: Record<'isGranted' | 'isComplete', boolean>,
): void {
  trackEvent('wish_finished', {
    result_card_level: card.level,
    new_card_level: card.level,
    is_season: Number(card.isMatchCard()),
    is_wish_card: Number(isGranted),
    is_completed_card_group: Number(isComplete),
    is_new_card: Number(card.count < 2),
  });
}
