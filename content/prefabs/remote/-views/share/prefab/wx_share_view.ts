import { codes } from '../../../../kit/codes';

/** Codes to scan, each behind its tab. */
export default codes('wx_share_view');
