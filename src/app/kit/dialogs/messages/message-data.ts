/** Texts marked as HTML pass the framework's sanitiser; all others are shown as they are. */

export interface AlertDialogData {
  title?: string;
  /** HTML. */
  message?: string;
  /** Label of the button; "Close" without one. */
  action?: string;
  /** Heading in place of a missing message. */
  error?: string;
}

export interface InfoDialogData {
  title?: string;
  /** HTML paragraphs. */
  message1?: string;
  message2?: string;
  /** Heading in place of a missing first paragraph. */
  error?: string;
}

export interface ConfirmDialogData {
  title?: string;
  /** HTML; line breaks are kept. */
  message?: string;
  /** Label of the confirming button; "Yes" without one. */
  action?: string;
  /** The confirming button is red. */
  warnAction?: boolean;
  hideCancel?: boolean;
  redToolbar?: boolean;
  imageUrl?: string;
  panelClass?: string | string[];
  /** Names the confirming button for the guided tours of the help chat. */
  confirmIntercomAtt?: string;
}

export interface ConfirmEmailsData {
  /** At least one. */
  emails: readonly string[];
  /** The question; only asked when there is exactly one address. */
  desc?: string;
}

type InlineStyles = Record<string, string | number>;

export interface NotificationData {
  title?: string;
  /** A picture icon. */
  titleIcon?: string;
  titleIconStyling?: InlineStyles;
  titleToolbarStyling?: InlineStyles;
  /** HTML. */
  message?: string;
  messageClass?: string | string[];
  messageStyling?: InlineStyles;
  styling?: InlineStyles;
  /** Plain paragraphs after the message. */
  messages?: readonly string[];
  /** With it, a button under the text closes the dialog and the title bar has no close mark. */
  closeBtnText?: string;
  hasBackDrop?: boolean;
  panelClass?: string | string[];
  /** Neither the backdrop nor the Escape key closes the dialog. */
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
