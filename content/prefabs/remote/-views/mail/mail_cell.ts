import { mailCell } from '../../../kit/mail';

export default mailCell();
