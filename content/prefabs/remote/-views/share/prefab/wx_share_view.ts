import { codes } from '../../../../kit/codes';

export default codes('wx_share_view');
