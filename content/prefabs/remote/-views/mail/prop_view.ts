import { letterReward } from '../../../kit/mail';

export default letterReward('prop_view');
