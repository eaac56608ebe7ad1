import type { Signal, TemplateRef } from '@angular/core';

export enum PanelPosition {
  Left = 'left',
  Right = 'right',
}

export interface PanelOptions {
  /** A CSS length with its unit; by default "400px". */
  width?: string;
  position?: PanelPosition;
  showBackdrop?: boolean;
  showFullscreenButton?: boolean;
  /** Pixels: in a window of this width or less, the panel takes all of it. */
  autoFullWidthBreakpoint?: number;
}

export interface PanelState {
  open: boolean;
  position: PanelPosition;
  width: string;
  isFullscreen: boolean;
}

/** What the content of a panel gets as its property `panelContext`. */
export interface PanelContext {
  readonly isFullscreen: Signal<boolean>;
  readonly isLoading: Signal<boolean>;
  close(): void;
  toggleFullscreen(): void;
  setLoading(loading: boolean): void;
  addHeaderContent(template: TemplateRef<unknown>): void;
  addFooterContent(template: TemplateRef<unknown>): void;
}

/** A component made for panels may also want to hear when it is filled. */
export interface PanelContent {
  panelContext?: PanelContext;
  onPanelInit?(): void;
}

export interface PanelHandle<Data> {
  close(): void;
  readonly data: Data;
}
