/*
 * Opens the real window on a headless stage and replaces only the controller's request, so that
 * the view's own handling of the text field is tested.
 */
import { expect, it, vi } from 'vitest';
import { TextInput, TextInputEvent } from '#engine/components/TextInput';
import { Stage } from '#hosts/headless/Stage';
import '#framework/views/ViewAnimators';
import './ExchangeCodeView';
import { ExchangeCodeViewController } from './ExchangeCodeViewController';

it('clears the text field after each code, except for text entered during the request', async () => {
  const stage = new Stage();
  const codes = stage.controller(ExchangeCodeViewController);
  codes.showView();
  await stage.seconds(1);
  const view = codes.getView();
  const input = view?.getComponentWithName('editbox', TextInput) ?? expect.fail();
  const answer = vi.spyOn(codes, 'requestCdKeyReward');
  const redeem = async (code: string) => {
    input.text = code;
    view?.getNodeWithName('reward_btn')?.emit('click');
    await stage.frames();
    return input.text;
  };
  // Even a refused code must leave the field empty.
  answer.mockResolvedValue(false);
  expect(await redeem('TEA')).toBe('');
  // Text that is entered during the request is kept.
  answer.mockImplementation(async () => {
    // Changes the text while `redeem` of the view is still waiting, as a typing player would.
    input.text = 'MILK';
    return true;
  });
  expect(await redeem('TEA')).toBe('MILK');
  // The field still holds 'MILK', so the Entered event sends a code. The view calls the request
  // before its first wait, so the count rises at once.
  const asked = answer.mock.calls.length;
  input.node.emit(TextInputEvent.Entered, input);
  expect(answer.mock.calls.length).toBe(asked + 1);
});
