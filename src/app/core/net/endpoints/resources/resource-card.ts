/** What a tile shows and does. */
export interface ResourceCard {
  /** Without a picture the tile shows `icon`, a name of the icon font, above `desc`. */
  img?: string;
  icon?: string;
  desc?: string;
  /** The hover title, and the picture's alternative text. */
  displayTitle?: string;
  /** A text key or a plain title; logged when there is no file name. */
  title?: string;
  /** The name under which the phone app saves the file; none for a video. */
  filename?: string;
  /** Of the file or video; none when the tile only navigates, or its parent handles the click. */
  link?: string;
  /** A regional or sensitive variant. */
  link2?: string;
  /** The section that it belongs to. */
  group?: string;
  targetBlank?: boolean;
  disabled?: boolean;
  /** Why it can't be used. */
  disabledTooltip?: string;
  /** An address inside the client, for a tile without a link. */
  routerLink?: string | readonly unknown[];
  queryParams?: Record<string, unknown>;

  /** From here on, fields of the built-in catalogues. The section's number. */
  type?: number;
  /** A text key. */
  buttonText?: string;
  id?: string;
  /** The picture of `link2`. */
  img2?: string;
  hideInCensoredCountries?: boolean;
}

/** Says which page a file was opened on; it is logged with the file. */
export type ResourceServiceCode = number | string;

/** The sections of the content service. */
export const ResourceGroup = {
  QLVO_DISPLAYS: 'qlvo_displays',
  QLVO_GETTING_STARTED: 'qlvo_getting_started',
  QLVO_STAFF_MEETING: 'qlvo_staff_meeting',
  QLVO_CERTIFICATES: 'qlvo_certificates',
  QLVO_TEACHER_RESOURCES: 'qlvo_teacher_resources',
  QLVO_CAREER_RESOURCES: 'qlvo_carer_resources',
  QLVO_STUDENT_RESOURCES: 'qlvo_student_resources',
  QLVO_ONLINE_TRAINING: 'qlvo_online_training',
  QLVO_MTC_HUB_WEBINARS: 'qlvo_mtc_hub_webinars',
  QLVO_MTC_HUB_BLOGS_FILES: 'qlvo_mtc_hub_blogs_and_files',
  COGWICK_DIGITAL_WELLBEING: 'cogwick_digital_wellbeing',
  COGWICK_PARENT_GUIDES: 'cogwick_parent_guides',
} as const;
export type ResourceGroup = (typeof ResourceGroup)[keyof typeof ResourceGroup];

/** An item of the content service, as it is sent. Addresses of files lie below the service's own. */
export interface ContentResource {
  name: string;
  /** The lowest is shown first. */
  rank: number;
  download_section: ResourceGroup;
  /** Without data it is a video. */
  file?: { data?: { attributes: { name: string; url: string } } | null } | null;
  thumbnail_img?: { data?: { attributes: { url: string } } | null } | null;
  youtube_url?: string | null;
}
