import { mailDot } from '../../../kit/mail';

export default mailDot();
