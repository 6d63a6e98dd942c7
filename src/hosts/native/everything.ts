// Agents, managers and platforms are found by name: each has to be in the build.
import './AndroidPlatform';
import './bridges/NativeManager';
import './bridges/TapTapNative';
import './iOSPlatform';
import './login/LoginAppleSDKAgent';
import './login/LoginDnSDKAgent';
import './login/LoginMqawSDKAgent';
import './login/LoginNBSDKAgent';
import './login/LoginQuickGameSDKAgent';
import './login/LoginWechatSDKAgent';
