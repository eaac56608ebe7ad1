export interface DemoAccount {
  readonly who: string;
  /** What to choose or look for on the sign-in page. */
  readonly organisation: string;
  /** User name, or e-mail address of adults. */
  readonly name: string;
  readonly password: string;
  readonly pin: string;
}

/** One sign-in for each kind of user; the demo world is built around these. */
export const demoAccounts: readonly DemoAccount[] = [
  account('pupil', 'Larkhill Primary School', 'mila.tarn', 'Guitar12', '1234'),
  account('pupil, same class', 'Larkhill Primary School', 'otto.finch', 'Guitar12', '1234'),
  account('pupil, first sign-in', 'Larkhill Primary School', 'new.pupil', 'Guitar12', '1234'),
  account('teacher', 'Larkhill Primary School', 'teacher@larkhill.example', 'Teacher1'),
  account('second teacher', 'Larkhill Primary School', 'reed@larkhill.example', 'Teacher1'),
  account('school manager', 'Larkhill Primary School', 'manager@larkhill.example', 'Manager1'),
  account('trust manager', 'Fenwater Learning Trust', 'trust@fenwater.example', 'Trust123'),
  account('parent', 'Osterley family', 'parent@osterley.example', 'Parent12'),
  account('child', 'Osterley family', 'juno.osterley', 'Guitar12', '1234'),
  account('tutor', 'Quickstep Tutoring', 'tutor@quickstep.example', 'Tutor123'),
  account('tutee', 'Quickstep Tutoring', 'ravi.moss', 'Guitar12', '1234'),
  account('service staff', 'Quilvo', 'staff@quilvo.example', 'Staff123'),
];

export function account(who: string, organisation: string, name: string, password: string, pin = ''): DemoAccount {
  return { who, organisation, name, password, pin };
}
