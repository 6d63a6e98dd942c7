import { mailTitle } from '../../../kit/mail';

export default mailTitle();
