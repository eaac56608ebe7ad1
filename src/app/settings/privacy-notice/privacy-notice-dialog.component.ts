import { Component, computed, inject, signal } from '@angular/core';
import { MatDialogRef, MatDialogTitle } from '@angular/material/dialog';
import { adultNotice, childNotice, readNotice } from './notice-text';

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
  host: { '(touchmove)': '$event.stopPropagation()' },
})
export class PrivacyNoticeDialogComponent {
  private readonly dialog = inject(MatDialogRef);

  protected readonly tabs = ['child', 'adult'] as const;
  protected readonly versions = versions;
  protected readonly selectedTab = signal<'child' | 'adult'>('child');
  protected readonly bands = computed(() =>
    versions[this.selectedTab()].bands.map((blocks, index) => ({ blocks, icon: icons[index], isAboutUs: index === 1 })),
  );

  protected onTabSelect(tab: 'child' | 'adult'): void {
    this.selectedTab.set(tab);
  }

  protected onDialogClose(): void {
    this.dialog.close();
  }
}
