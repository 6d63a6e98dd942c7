import { heading } from '../../../../kit/storeParts';

export default heading('UI_shop_title_text_1');
