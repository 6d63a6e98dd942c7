// Agents, managers and platforms are found by name: each has to be in the build.
import './AndroidPlatform';
import './bridges/NativeManager';
import './bridges/TapTapNative';
import './iOSPlatform';
