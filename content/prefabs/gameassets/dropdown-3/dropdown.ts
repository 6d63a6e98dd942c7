import { dropDown } from '../../kit/dropDown';

export default dropDown('dropdown');
