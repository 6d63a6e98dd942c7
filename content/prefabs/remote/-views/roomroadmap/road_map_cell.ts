import { roadMapCell } from '../../../kit/roadMap';

export default roadMapCell();
