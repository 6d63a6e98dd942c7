import { energyWindow } from '../../../kit/energyWindow';

export default energyWindow('plus_power_view');
