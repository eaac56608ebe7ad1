/**
 * The privacy notice, which is in English for everybody. A line of hyphens ends a band of the page. "#" begins a
 * heading, "##" a smaller one, "-" an item of a list, "*" a paragraph whose first words are bold up to a colon, and "_"
 * the line with the date.
 */
export const childNotice = `
_ Last updated: September 2026
# WHAT IS THIS ABOUT?
This notice tells you what we know about you when you play, why we need to know it, and how we look after it.
If something in it is hard to understand, ask a parent, a carer or your teacher to read it with you.
---
# WHO ARE WE?
We are Dranvel. We make Quilvo and Cogwick, two games for learning maths.
You can write to us at privacy@dranvel.example. A grown-up can do it for you.
---
# WHAT HAVE YOUR GROWN-UPS TOLD US?
Your school, your parent or your tutor gave us your name and your class or year, so that you can sign in.
They may have told us your date of birth or whether you are a boy or a girl, so that your teacher can see how groups of pupils get on.
They never need to tell us where you live.
---
# WHAT DO YOU TELL US, AND WHY?
When you play, we keep your answers and how long each one took. That is how we know which questions to ask you next.
We keep your coins, your avatar and the name that you play under.
We also see which kind of device you use, so that the game runs well on it.
If you answer by speaking, your browser turns the words into numbers. We do not keep your voice.
---
# WHO ELSE CAN SEE IT?
Your teacher, and the grown-ups who look after your account, can see your results. Your classmates can see your player name, your avatar and your scores.
A few companies help us to run the games. They may use what we give them only for that.
---
# HOW LONG DO WE KEEP IT?
We keep it for as long as you have an account. When your school or your family closes the account, we delete it.
---
# WILL THESE PROMISES CHANGE?
If we change something important, we tell your school or your parent first, and the new notice appears here.
---
# NOT SURE HOW WE USE YOUR INFORMATION?
It is yours, and you have a say in it. You, or a grown-up for you, can ask us about these things:
* Complaints: If you are unhappy about how we use your information, tell us. You can also tell the office in your country that looks after people's information.
* Changing your mind: If somebody said yes to something for you, you can say no later.
* Keeping it right: If something that we know about you is wrong, we put it right.
* Deleting it: You can ask us to delete what we know about you.
* Taking it with you: You can ask for your information in a form that another service can read.
* Seeing it: You can ask to see everything that we know about you.
Your school usually looks after these wishes, so ask your teacher first.
# NEED HELP?
Talk to a grown-up whom you trust.
You can also write to privacy@dranvel.example.
`;

/**
 * Follows the same rules as the child's text, but also uses "##" and "-", which that one doesn't
 * need. Each line becomes a block or a list item of its own, so a paragraph must stay on one line,
 * however long; wrapping it would make two paragraphs. Headings don't start a band by themselves:
 * where no line of hyphens stands between two of them, as before "WHAT WE DO WITH IT", both
 * sections share one band.
 */
export const adultNotice = `
_ Last updated: September 2026
# ABOUT THIS NOTICE
Dranvel is committed to protecting the privacy of everybody who uses its services, above all that of children.
This notice explains which personal information we collect, what we use it for, with whom we share it, and which rights you have.
For pupils of a school we process personal information on the school's behalf: the school is the controller and we are its processor. For families, tutors and visitors of our sites we are the controller. The data-protection law of the United Kingdom and the General Data Protection Regulation of the European Union apply.
Personal information is any information that relates to a person who can be identified by it, alone or together with other information.
---
# ABOUT US
Dranvel and its subsidiary develop and run online services for learning mathematics.
The services are Quilvo, at quilvo.example, and Cogwick, at cogwick.example.
This notice covers both services, their apps and the sites named here.
---
# WHAT PERSONAL INFORMATION WE COLLECT
It depends on how you come to use our services.
## School users
Schools give us, or let us import, what is needed to run their accounts:
- Pupils: name, class and year group, and, if the school chooses, date of birth, gender and further groups.
- Staff: name, e-mail address and role.
- Use of the services: answers, times, scores, settings and rewards.
## Home users and tutors
Adults who register a family or a tutoring account give us:
- The adult's name, e-mail address and country.
- The learners' first names and year groups.
- Details of the purchase. Card details go straight to the payment provider and never reach us.
## Users who contact us
When you write to us, we keep your message and our answer.
When you call us, we note your name, your organisation and what you asked for.
When you use the help chat, we see the page that you are on and your account.
When you book a webinar, we keep your name, your e-mail address and your organisation.
When you ask for a trial, we keep the details in the form.
When you answer a survey, we keep your answers.
When you report a fault, we may ask for details of your device and your connection.
## Children signing up, and consent
Children cannot open an account themselves. An account is opened by a school, a parent or a tutor, who gives the consent that the law asks for.
---
# HOW WE COLLECT PERSONAL INFORMATION
We collect it in three ways.
## Given by you
- What you or your organisation enter in forms and settings.
- What you tell us when you contact us.
## Collected automatically
- Type of device, operating system and browser.
- Version of the app.
- Time of sign-in and an identifier of the device, so that an account is used on one device at a time.
- The country from which the services are reached.
- Reports of faults, from which names, passwords and sign-in keys are removed.
## From other sources
- School information systems that the school connects to its account.
- Sign-in providers that you choose to sign in with.
# WHAT WE DO WITH IT
We use personal information to:
- open and run accounts;
- let users sign in safely;
- choose questions that suit each learner;
- show learners their progress;
- show teachers, parents and tutors the progress of their learners;
- run competitions and leaderboards;
- produce certificates and reports;
- keep to the limits on playing time that a school sets;
- handle purchases and renewals;
- answer questions and solve problems;
- find and mend faults;
- keep the services safe and prevent misuse;
- tell adults about changes and, if they wish, about news;
- meet our legal duties.
We do not sell personal information.
We do not show advertising to children, and we make no decisions about anybody by automatic means alone that have a legal or similar effect.
# OUR LEGAL BASIS
We process personal information to perform our contract with your school or with you, to meet legal duties, for our legitimate interest in running and improving safe services, and otherwise with consent.
---
# WITH WHOM WE SHARE PERSONAL INFORMATION
Only as far as it is needed, we share it with:
- the learner's school, family or tutor;
- other members of the learner's class and, in competitions, other participants, who see player names and scores;
- companies that host our services;
- companies that help us with payments, messages and support;
- companies that help us to find faults;
- authorities, where the law obliges us;
- a successor, should our business or a part of it be transferred.
---
# HOW WE SECURE PERSONAL INFORMATION
All connections to our services are encrypted.
Adults' passwords are stored only in a form from which they cannot be read. A learner's password and PIN can be seen by the adults who look after the account.
Access to personal information is limited to staff who need it for their work.
Staff with access are trained and bound to confidentiality.
What staff do in a user's account is recorded.
We test our services for weaknesses and mend what we find.
Copies are made regularly, so that nothing is lost.
Companies that host our services are bound by contract to protect the information and to use it only on our instructions.
The same holds for companies that handle payments, which also follow the security standard of the card industry.
The same holds for companies that deliver our messages and run the help chat.
The list of these companies, with the addresses of their own privacy policies, is part of our data-processing agreement; we send it to anybody who asks.
# INTERNATIONAL TRANSFERS
Where information leaves the United Kingdom or the European Economic Area, we make sure that it is protected as the law demands, by a decision on adequacy or by standard contractual clauses.
# HOW LONG WE KEEP IT
We keep personal information for as long as the account exists.
A school decides when pupils who have left are deleted.
When a subscription ends, the account is kept for a while, so that it can be renewed, and then deleted.
Records of purchases are kept for as long as tax law demands.
Figures that no longer identify anybody may be kept longer.
# YOUR RIGHTS
Under data-protection law you have the right to:
- be informed about how your information is used;
- see it and receive a copy;
- have it corrected;
- have it deleted;
- restrict how it is used;
- receive it in a form that another service can read;
- object to its use;
- withdraw a consent at any time;
- complain to the data-protection authority of the country in which you live or work.
For pupils of a school, please ask the school first. We help it to answer.
---
# UPDATES TO THIS NOTICE
We review this notice regularly. The date at the top says when it last changed.
We tell schools, families and tutors about important changes before they take effect.
---
# HOW TO CONTACT US
Questions about this notice and about your information are welcome at privacy@dranvel.example.
Where we are the controller, that is Dranvel; our entry in the register of the data-protection authority is given on quilvo.example.
## Our representative in the European Union
People in the European Union can also turn to our representative there.
The postal address is given on quilvo.example, and the e-mail address is eu-privacy@dranvel.example.
`;

/**
 * One piece of a band. Check `kind` before reading further: a list has `items` and no `text`,
 * while the other kinds have `text`. `lead` is set only for lines marked "*", and such a block
 * still has the kind 'text', so a template tells the two sorts of paragraph apart by `lead` alone.
 */
type NoticeBlock =
  { kind: 'date' | 'heading' | 'subheading' | 'text'; text: string; lead?: string } | { kind: 'list'; items: string[] };

/** The bands of a notice in their order, each with its blocks. */
export function readNotice(text: string): NoticeBlock[][] {
  // A band ends only at a line of exactly three hyphens with nothing around them. With a space
  // behind it or a fourth hyphen, the line isn't split off but read as a list item, since it
  // begins with "-". The seven such lines in the child's notice give eight bands. Line breaks have
  // to be plain "\n", which template literals guarantee even if the source file is saved with
  // others.
  return text.split('\n---\n').map((band) => {
    // Made anew for each band, so a list at the end of one band is never continued by items at the
    // start of the next.
    const blocks: NoticeBlock[] = [];
    // Trimming removes the line breaks just inside the backticks of the constants, which would
    // otherwise add an empty paragraph at the start and at the end. Empty lines within a band
    // aren't skipped: each becomes a paragraph with no text, so the notices are written without
    // them.
    for (const line of band.trim().split('\n')) {
      // Splits a line into its mark and the rest, so "## School users" gives "##" and "School
      // users". The mark and the space are optional and the rest may be empty, so a single line
      // always matches, which `!` relies on. "##?" takes two signs where it can; otherwise a
      // smaller heading would be read as a big one with a "#" in its text. The space after a mark
      // isn't required, so a paragraph that starts with a hyphen, such as "-5 degrees", would turn
      // into a list item.
      const [, mark, rest] = /^(_|##?|-|\*)? ?(.*)$/.exec(line)!;
      // The block before this line, needed only to see whether a list is still open. It is
      // undefined on the first line of a band.
      const last = blocks.at(-1);
      if (mark === '-') {
        // Items in a row are gathered into one list by adding to the block that is already there.
        // Any other line in between ends the list, and the next item opens a new one. Under
        // "School users", the subheading and the paragraph are followed by three items, which
        // become a single list block.
        if (last?.kind === 'list') last.items.push(rest);
        else blocks.push({ kind: 'list', items: [rest] });
      } else if (mark === '*') {
        // The first colon followed by a space ends the bold words and is dropped, so whoever shows
        // the block has to add it again. "Keeping it right: If something is wrong" gives the lead
        // "Keeping it right" and one further part.
        const [lead, ...words] = rest.split(': ');
        // Joining restores later colons: "A: b: c" gives the lead "A" and the text "b: c". Without
        // any colon the whole line becomes the lead, and the text is empty.
        blocks.push({ kind: 'text', lead, text: words.join(': ') });
      } else {
        // List items and starred lines have been dealt with above, so what is left is a date, one
        // of the two headings, or a line without a mark. For the last, `mark` is undefined and the
        // kind falls through to 'text'. A new mark needs a place both in the pattern above and
        // here, or its line comes out as a paragraph that still shows the sign.
        const kind = mark === '_' ? 'date' : mark === '#' ? 'heading' : mark === '##' ? 'subheading' : 'text';
        // No `lead` is set here, which is what marks an ordinary paragraph.
        blocks.push({ kind, text: rest });
      }
    }
    // The blocks keep the order of the lines. The first band of the child's notice, for instance,
    // comes out as a date, a heading and two paragraphs.
    return blocks;
  });
}
