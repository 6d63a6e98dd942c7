import { mailWindow } from '../../../kit/mail';

export default mailWindow('mail_view');
