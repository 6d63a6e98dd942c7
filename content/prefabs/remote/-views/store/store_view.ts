import { storeScreen } from '../../../kit/storeScreen';

export default storeScreen('store_view');
