import { enclosed } from '../../../kit/mail';

export default enclosed('prop_view');
