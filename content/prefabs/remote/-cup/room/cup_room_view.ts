import { roomScreen } from '../../../kit/roomScreen';

export default roomScreen('cup_room_view');
