/** A tile for a file, a video or a page. */
export interface ResourceCard {
  /** The tile's picture. Without one, it shows `icon`, a name of the icon font, above `desc`. */
  img?: string;
  icon?: string;
  desc?: string;
  /** The tile's tooltip, and the alternative text of its picture. */
  displayTitle?: string;
  /** A text key or a plain title. It is logged when there is no file name. */
  title?: string;
  /** The name under which the phone app saves the file. Videos have none. */
  filename?: string;
  /**
   * Address of the file or video. Missing when the tile opens a page of the client, or when its parent handles the
   * click.
   */
  link?: string;
  /** Address of another version of the file, for a region or for sensitive readers. */
  link2?: string;
  /** The section of the page that the tile belongs to. */
  group?: string;
  targetBlank?: boolean;
  disabled?: boolean;
  /** Tells why the tile can't be used. */
  disabledTooltip?: string;
  /** The page of the client that the tile opens, if it has no link. */
  routerLink?: string | readonly unknown[];
  queryParams?: Record<string, unknown>;

  /** Number of the tile's section. This field and those below it are only set in the built-in catalogues. */
  type?: number;
  /** Key of the button's text. */
  buttonText?: string;
  id?: string;
  /** The picture for `link2`. */
  img2?: string;
  hideInCensoredCountries?: boolean;
}

/** The page on which a file was opened. It is logged with the file. */
export type ResourceServiceCode = number | string;

/** The sections of the content service, which delivers files and videos. */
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

/** A file or video, as the content service sends it. Addresses of files are relative to the service. */
export interface ContentResource {
  name: string;
  /** Place among the others; the lowest comes first. */
  rank: number;
  download_section: ResourceGroup;
  /** The file. Without `data`, the item is a video. */
  file?: { data?: { attributes: { name: string; url: string } } | null } | null;
  thumbnail_img?: { data?: { attributes: { url: string } } | null } | null;
  youtube_url?: string | null;
}
