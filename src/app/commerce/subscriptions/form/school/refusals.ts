import { escapeMarkup } from '#app/core/display/escape-markup';
import type { NotificationData } from '#app/kit/dialogs/messages/message-data';

export const warning = (text: string): NotificationData => ({ title: 'Error', message: escapeMarkup(text) });

export const notSoldToText = (country: string): string =>
  `Unfortunately we are not currently able to sell to ${country}.`;

export const notSoldTo = (country: string) => warning(notSoldToText(country));

export const noTrialsIn = (country: string) =>
  warning(`Unfortunately we are not currently able to offer trials in ${country}.`);
