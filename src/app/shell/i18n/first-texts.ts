import { closeDialog, loading, login, logout, menusAndMessages, tryAgain } from '#texts/COMMON.json';
import HOME from '#texts/HOME.json';
import { displayOptions, register } from '#texts/LOGIN.json';
import {
  enableHighVisibilityView,
  enableStandardView,
  highVisibilityPreviewImage,
  openDisplayOptions,
  privacyNotice,
  standardDisplayPreviewImage,
} from '#texts/MENU.json';
import offlineIndicator from '#texts/offlineIndicator.json';
import languagePicker from '#texts/languagePicker.json';
import STORAGE from '#texts/STORAGE.json';
import storeVersion from '#texts/storeVersion.json';
import waitingSession from '#texts/waitingSession.json';

/** Texts of the start page, which shows before all others are there. None may need the compiler: see `IcuParser`. */
export const firstTexts = {
  COMMON: { closeDialog, loading, login, logout, menusAndMessages, tryAgain },
  HOME,
  LOGIN: { displayOptions, register },
  MENU: {
    enableHighVisibilityView,
    enableStandardView,
    highVisibilityPreviewImage,
    openDisplayOptions,
    privacyNotice,
    standardDisplayPreviewImage,
  },
  languagePicker,
  offlineIndicator,
  STORAGE,
  storeVersion,
  waitingSession,
};

/** Whether an address is one of the start page's two, "/" and "/public". */
export const isStartPage = (address: string): boolean => /^(\/public)?\/?([?#]|$)/.test(address);
