/*
 * Fills a label and a bar from the current room, once at the start and again on each
 * `MAIN_MODULE_ROOM_CHANGE`. It stores nothing between these calls.
 */
import { ProgressBar } from '#engine/components/ProgressBar';
import { registerClass } from '#framework/classes/registry';
import { EventName, GameModule } from '#framework/constants/GameEnum';
import { ChildView } from '#framework/views/ChildView';
import { setLabelText } from '#framework/views/setLabelText';
import { i18nLabel } from '#framework/widgets/i18nLabel';
import { RoomConfigController } from '../config/RoomConfigController';
import { RoomInfoProvider } from '../config/RoomInfoProvider';
import { SceneHelper } from '../config/SceneHelper';

/** Shows the name of the current main room and how much of it is built. Hidden in all other rooms. */
@registerClass('RoomNameView')
export class RoomNameView extends ChildView {
  override onInit(): void {
    this.addEventListener(EventName.MAIN_MODULE_ROOM_CHANGE, () => this.refresh());
    this.refresh();
  }

  refresh(): void {
    const roomId = RoomConfigController.curRoomId;
    const row = RoomConfigController.roomModelWithRoomId(GameModule.Main, roomId);
    const isMain = RoomInfoProvider.currentGameModule === GameModule.Main;
    // Set before the early return, so that a room without a row hides the node. Its old texts then
    // remain, but are not visible.
    this.boundNode.active = isMain && row !== undefined && !RoomConfigController.isActivityRoom(roomId);
    if (!row) return;
    const { value, target } = SceneHelper.getMainModuleRoomProgress(roomId);
    const name = this.boundNode.find('room_name')?.getComponent(i18nLabel);
    if (name) name.string = row.areaName;
    setLabelText(this.boundNode.find('room_count'), `${value}/${target}`);
    const bar = this.boundNode.find('room_bar')?.getComponent(ProgressBar);
    // With 3 of 12 built, the bar stands at 0.25. A target of 0 gives 0 instead of a division by
    // zero.
    if (bar) bar.progress = target ? value / target : 0;
  }
}
