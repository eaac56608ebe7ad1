/** Texts marked as HTML pass the framework's sanitiser; all others are shown as they are. */

export interface AlertDialogData {
  title?: string;
  /** HTML. */
  message?: string;
  /** Label of the button; "Close" without one. */
  action?: string;
  /** Heading that shows where there is no message. */
  error?: string;
}

export interface InfoDialogData {
  title?: string;
  /** HTML paragraphs. */
  message1?: string;
  message2?: string;
  /** Heading that shows where there is no first paragraph. */
  error?: string;
}

export interface ConfirmDialogData {
  title?: string;
  /** HTML; line breaks are kept. */
  message?: string;
  /** Label of the confirming button; "Yes" without one. */
  action?: string;
  /** Makes the confirming button red. */
  warnAction?: boolean;
  hideCancel?: boolean;
  /** Handed on to the title bar, which looks the same. */
  redToolbar?: boolean;
  imageUrl?: string;
  panelClass?: string | string[];
  /** Names the confirming button for the guided tours of the help chat. */
  confirmIntercomAtt?: string;
}

export interface ConfirmEmailsData {
  /** One address or more. */
  emails: readonly string[];
  /** The question; only asked when there is exactly one address. */
  desc?: string;
}

type InlineStyles = Record<string, string | number>;

export interface NotificationData {
  title?: string;
  /** Name of a picture icon. */
  titleIcon?: string;
  titleIconStyling?: InlineStyles;
  titleToolbarStyling?: InlineStyles;
  /** HTML. */
  message?: string;
  messageClass?: string | string[];
  messageStyling?: InlineStyles;
  /** Of the box around the texts. */
  styling?: InlineStyles;
  /** Plain paragraphs after the message. */
  messages?: readonly string[];
  /** Label of a button under the text that closes the dialog; the title bar then has no close mark. */
  closeBtnText?: string;
  hasBackDrop?: boolean;
  panelClass?: string | string[];
  /** Keeps the backdrop and the Escape key from closing the dialog. */
  disableClose?: boolean;
}

interface SettingDescription {
  icon: string;
  name: string;
  description: string;
}

export interface DescriptionDialogData {
  game: { title: string };
  settings: readonly SettingDescription[];
}

export interface AutoscheduleInfoData {
  title: string;
  /** HTML; line breaks are kept. */
  content: string;
  /** Greatest width of the text, in pixels. */
  width: number;
}
