import { letter } from '../../../kit/mail';

/** One letter, opened. */
export default letter('mail_detail_view');
