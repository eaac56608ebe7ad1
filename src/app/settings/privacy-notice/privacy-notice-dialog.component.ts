import { Component, computed, inject, signal } from '@angular/core';
import { MatDialogRef, MatDialogTitle } from '@angular/material/dialog';
import { adultNotice, childNotice, readNotice } from './notice-text';

/** The place of the band on the makers, which shows their products. */
const aboutUs = 1;
/** What is drawn beside the bands of a notice, in their order. The makers' band and the last one have no icon. */
const icons = [
  { file: 'data-icon', alt: 'Data' },
  null,
  { file: 'id-card-icon', alt: 'Id Card' },
  { file: 'email-icon', alt: 'Email' },
  { file: 'magnifying-glass-icon', alt: 'Magnifying Glass' },
  { file: 'calendar-icon', alt: 'Calendar' },
  { file: 'megaphone-icon', alt: 'Megaphone' },
  null,
];
const versions = {
  child: { label: 'CHILD VERSION', bands: readNotice(childNotice) },
  adult: { label: 'ADULT VERSION', bands: readNotice(adultNotice) },
};

/** Tells what the makers know about their users and do with it, in words for children and for adults. */
@Component({
  imports: [MatDialogTitle],
  templateUrl: './privacy-notice-dialog.component.html',
  styleUrl: './privacy-notice-dialog.component.scss',
  // A swipe scrolls the notice, and nothing behind it.
  host: { '(touchmove)': '$event.stopPropagation()' },
})
export class PrivacyNoticeDialogComponent {
  private readonly dialog = inject(MatDialogRef);

  protected readonly tabs = ['child', 'adult'] as const;
  protected readonly versions = versions;
  protected readonly selectedTab = signal<'child' | 'adult'>('child');
  protected readonly bands = computed(() =>
    versions[this.selectedTab()].bands.map((blocks, index) => ({
      blocks,
      icon: icons[index],
      isAboutUs: index === aboutUs,
    })),
  );

  protected onTabSelect(tab: 'child' | 'adult'): void {
    this.selectedTab.set(tab);
  }

  protected onDialogClose(): void {
    this.dialog.close();
  }
}
