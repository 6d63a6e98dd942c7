/*
 * Shows either the player's profile or the place for the platform's login, as `canAskForProfile`
 * decides. `updateView` repaints the whole head and runs on a change of decoration, after a
 * successful login and whenever the drawer asks for it. The drawer also offers the login button
 * once it is open and removes it when the list scrolls or the drawer closes.
 */
import { PlayerManager } from '#data/PlayerManager';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { i18nManager } from '#framework/texts/i18nManager';
import { ChildView } from '#framework/views/ChildView';
import { Avatar } from '#framework/widgets/Avatar';
import { PlatformManager } from '#platform/PlatformManager';
import { askForProfile, canAskForProfile } from '../profileLogin';

/** Top of the drawer: the player's picture, name and ID, or a button for the platform's login. */
@registerClass('DrawerHeadView')
export class DrawerHeadView extends ChildView {
  private avatar: Avatar | undefined;

  override onInit(): void {
    const picture = this.getNodeWithName('avatar');
    if (picture) {
      this.avatar = new Avatar(this);
      this.avatar.bindNode(picture);
    }
    this.addClickEventListenerByName('copy_btn', () =>
      PlatformManager.instance.platform?.copyToClipboard(PlayerManager.instance?.userData.userId ?? ''),
    );
    this.addEventListener(EventName.USER_DECORATE_CHANGE, this.updateView);
  }

  updateView(): void {
    const save = PlayerManager.instance?.userData;
    // Read once for all the nodes below, so the login never appears together with the ID and name.
    const showsLogin = canAskForProfile();
    this.setNodeActive('login', showsLogin);
    this.setNodeActive('uid', !showsLogin);
    this.setNodeActive('name_label', !showsLogin);
    this.setText('uid_label', `ID:${save?.userId ?? ''}`);
    // With `||` an empty nickname also falls back to the guest name, which `??` would let through.
    this.setText('name_label', save?.playerData.nickName || i18nManager.getLabel('UI_guest_name'));
    if (showsLogin) this.avatar?.hideAvatar();
    else this.avatar?.setAvatarData(save?.getAvatarData() ?? {});
  }

  async tryShowWxLoginBtn(): Promise<void> {
    const place = this.getNodeWithName('login_btn');
    // The request is awaited, and the head is repainted only if it succeeds; otherwise the login
    // stays as it is.
    if (place && canAskForProfile() && (await askForProfile(place))) this.updateView();
  }

  hideLoginBtn(): void {
    PlatformManager.instance.platform?.cleanLogin();
  }
}
