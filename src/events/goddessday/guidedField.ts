import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import type { GoddessDayModel } from '#config/generated/models';
import { EnRewardType } from '#schema/pb';
import { SpecialType } from './GoddessDayArg';

/**
 * Number of a spin in the tutorial. The first spin gives a small reward, the second one leads to the middle ring, and
 * the third one gives a conch.
 */
export type GuidedSpin = 1 | 2 | 3;

const WAY_INWARD = '2310035';

type Fields = readonly GoddessDayModel[];

const TUTORIAL_FIELDS: Readonly<Record<GuidedSpin, (fields: Fields) => GoddessDayModel | undefined>> = {
  1: (fields) => fieldWithLeastEnergy(fields) ?? fields[0],
  2: (fields) => fields.find(({ id }) => id === WAY_INWARD),
  3: (fields) => fields.find(({ special }) => special === SpecialType.Conch),
};

/**
 * Returns the field that a spin of the tutorial wins. undefined if `spin` is undefined, or if the ring has no such
 * field.
 */
export const guidedField = (spin: GuidedSpin | undefined, fields: Fields): GoddessDayModel | undefined =>
  spin && TUTORIAL_FIELDS[spin](fields);

function fieldWithLeastEnergy(fields: Fields): GoddessDayModel | undefined {
  const paying = fields.flatMap((field) => {
    const [first] = FunctionsUtils.convertConfigPropsToPbDatas(field.reward);
    return first?.type === EnRewardType.REWARD_TYPE_POWER ? [{ field, amount: first.amount }] : [];
  });
  return paying.sort((one, other) => one.amount - other.amount)[0]?.field;
}
