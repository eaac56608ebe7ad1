/*
 * Checks the catalogues that are built into the client, using the real services, so a file added
 * to or taken from a list means a new count here.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { AppStore } from '#app/core/state/app.store';
import { DownloadsService } from './downloads.service';
import { ResourceService } from './resource.service';

describe('the built-in catalogues', () => {
  beforeEach(() => TestBed.configureTestingModule({ providers: [provideTranslateService()] }));

  // The counts are of different main links; a second form in `link2` adds nothing. The parents' 8
  // are 4 certificates, 3 display items and 1 worksheet.
  it('offer each file once, in a section that there is', () => {
    const { downloads, pupilDownloads, parentDownloads } = TestBed.inject(ResourceService);
    const short = TestBed.inject(DownloadsService);
    const lists = [downloads, pupilDownloads, parentDownloads, short.downloads];
    // So many files each list has. One that stood in it twice would count once here.
    expect(lists.map((list) => new Set(list.map(({ link }) => link)).size)).toEqual([31, 2, 8, 5]);
    // A card whose group has no entry in `sections` couldn't be found by filtering.
    for (const { group } of short.downloads) expect(short.sections.map(({ value }) => value)).toContain(group);
  });

  it('know a restricted country by its whole name', () => {
    // The store is one shared instance within a test, so each call overwrites the country of the
    // call before.
    const isRestricted = (country: string) => {
      Object.assign(TestBed.inject(AppStore), { org: { country } });
      return TestBed.inject(ResourceService).isOrgCensoredCountry();
    };
    // The lower-case spelling gives false, which pins down that case matters.
    expect(['Qatar', 'qatar', 'Romania'].map(isRestricted)).toEqual([true, false, false]);
  });
});
