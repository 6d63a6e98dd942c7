import { mailWindow } from '../../../kit/mail';

/** All letters of the player; new ones on top. */
export default mailWindow('mail_view');
