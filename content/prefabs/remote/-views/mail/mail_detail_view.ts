import { letter } from '../../../kit/mail';

export default letter('mail_detail_view');
