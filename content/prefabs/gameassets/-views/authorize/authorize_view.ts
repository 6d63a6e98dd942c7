import { button, closeButton } from '../../../kit/buttons';
import { icon } from '../../../kit/picture';
import { text, type } from '../../../kit/text';
import { dialog } from '../../../kit/view';

export default dialog('authorize_view', { title: '授权', height: 470, closes: false }, [
  icon('guest', 120, { at: [0, 104] }, 'head/rabbit'),
  text('text', '', { ...type.heading, size: 28, at: [0, 22], width: 520, wraps: true }),
  button('ok_btn', '确定', { size: 'L', width: 360, at: [0, -115] }),
  closeButton({ at: [289, 212] }, 'close'),
]);
