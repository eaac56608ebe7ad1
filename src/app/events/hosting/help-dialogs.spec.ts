/*
 * Opens each help dialog through the `DialogService` and checks its heading and its pictures. No
 * translations are loaded, so the translate pipe gives back the keys, and the headings are
 * compared with those.
 */
import { TestBed } from '@angular/core/testing';
import { MatIconTestingModule } from '@angular/material/icon/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { ViruHelpGroupComponent } from '#app/events/groups/viru-help-group.component';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { IconService } from '#app/kit/dv/icons/icon.service';
import { elements, textsOf, until } from '#testing/signed-in-screen';
import { ViruHelpCompetitionComponent } from './viru-help-competition.component';

// The first two values of a row also fill %s and %d in the test's name.
it.each([
  ['viruHelp.competitionsHeading', 2, ViruHelpCompetitionComponent],
  ['viruHelp.groupsHeading', 1, ViruHelpGroupComponent],
])('the help opens with %s and %d pictures', async (heading, pictures, help) => {
  TestBed.configureTestingModule({
    imports: [MatIconTestingModule],
    providers: [provideTranslateService(), { provide: IconService, useValue: {} }],
  });
  TestBed.inject(DialogService).open<unknown>(help);
  await until(() => expect(textsOf('h2')).toContain(heading));
  // Counted only after the wait, because by then the content of the dialog has been rendered.
  expect(elements('qlv-dialog img[src]')).toHaveLength(pictures);
});
