import { mailGift } from '../../../kit/mail';

export default mailGift();
