/*
 * Walks the message types reachable from UserData and checks their fields against mergeRuleOf, so
 * a scalar number or a list of messages added to the schema without a rule fails the test.
 */
import { type DescMessage, ScalarType } from '@bufbuild/protobuf';
import { expect, test } from 'vitest';
import { UserDataSchema } from '#schema/pb';
import { mergeRuleOf } from './mergeRules';

const NO_NUMBERS: readonly ScalarType[] = [ScalarType.STRING, ScalarType.BOOL, ScalarType.BYTES];

/** Returns `message` and all messages in its fields. */
function messagesIn(message: DescMessage, known = new Set<DescMessage>()): ReadonlySet<DescMessage> {
  // All recursive calls share this set, and a type enters it before its fields are visited, so a
  // message type that contains itself ends the recursion here.
  if (known.has(message)) return known;
  known.add(message);
  for (const field of message.fields) if (field.message) messagesIn(field.message, known);
  return known;
}

test('every number in the save has a rule in mergeRules.ts, and every item of a list has a key', () => {
  const fields = [...messagesIn(UserDataSchema)].flatMap(({ fields }) => fields);
  const withoutRule = fields.filter((field) => {
    const { parent, localName, fieldKind } = field;
    if (fieldKind === 'scalar') return !NO_NUMBERS.includes(field.scalar) && !mergeRuleOf(parent.typeName, localName);
    const item = fieldKind === 'list' ? field.message : undefined;
    // Lists of scalars and single messages give no item and pass. One key field is enough, such as
    // `x` of UserBoardGrid.
    return item && !item.fields.some((each) => mergeRuleOf(item.typeName, each.localName) === 'key');
  });
  expect(withoutRule.map(String)).toEqual([]);
});
