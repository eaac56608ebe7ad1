/**
 * Words and phrases that no name or address may hold, in Base64, so that nobody has to read them. Words that are also
 * somebody's name stay out.
 */
export class SwearWordList {
  /**
   * One string, cut at its blanks when the class loads, so entries may be spread over the lines
   * freely. Without trim() the blanks at both ends would yield empty entries; ProfanityFilter
   * would turn each into two bare word boundaries, which match in any text that has a letter or
   * digit. It escapes punctuation and spaces after decoding, so an entry is literal text and can't
   * be a pattern. An entry that isn't valid Base64 does not fail here, but makes atob throw when
   * isProfane first builds its pattern. Letter case, order and repeats make no difference to the
   * result.
   */
  static readonly SWEAR_WORD_LIST: readonly string[] = `
    ZnVjaw== ZnVja2Vy ZnVja2luZw== ZnVja2Vk ZnVja3M= ZnVja2ZhY2U= ZnVja2hlYWQ= ZnVja3dpdA== ZnVja29mZg==
    bW90aGVyZnVja2Vy bW90aGVyZnVja2luZw== Y2x1c3RlcmZ1Y2s= c2hpdA== c2hpdHM= c2hpdHR5 c2hpdHRpbmc= c2hpdGhlYWQ=
    c2hpdGZhY2U= c2hpdGhvbGU= YnVsbHNoaXQ= aG9yc2VzaGl0 ZGlwc2hpdA== c2hpdGJhZw== Y3VudA== Y3VudHM= Y3VudHk=
    Yml0Y2g= Yml0Y2hlcw== Yml0Y2h5 Yml0Y2hpbmc= YmFzdGFyZHM= YXJzZWhvbGU= YXJzZWhvbGVz YXJzZQ== YXJzZXM=
    YXNzaG9sZQ== YXNzaG9sZXM= ZHVtYmFzcw== amFja2Fzcw== c21hcnRhc3M= ZmF0YXNz YXNzaGF0 YXNzd2lwZQ== YmFkYXNz
    a2lja2Fzcw== d2Fua2Vy d2Fua2Vycw== d2Fua2luZw== dG9zc2Vy dG9zc2Vycw== Ym9sbG9ja3M= YmVsbGVuZA== YmVsbGVuZHM=
    a25vYmhlYWQ= a25vYmhlYWRz a25vYmVuZA== ZGlja2hlYWQ= ZGlja2hlYWRz Y29ja2hlYWQ= Y29ja3N1Y2tlcg== Y29ja3N1Y2tpbmc=
    cHJpY2s= cHJpY2tz dHdhdA== dHdhdHM= cHVzc3k= cHVzc2llcw== c2x1dA== c2x1dHM= c2x1dHR5 d2hvcmU= d2hvcmVz
    d2hvcmluZw== c2xhZw== c2xhZ3M= c2thbms= c2thbmt5 aHVzc3k= cGlzcw== cGlzc2Vk cGlzc2luZw== cGlzc2Vy cGlzc29mZg==
    cGlzc2hlYWQ= ZmFubnkgZmxhcHM= Y2xpdA== Y2xpdG9yaXM= dmFnaW5h dnVsdmE= bGFiaWE= cGVuaXM= cGVuaXNlcw==
    cGhhbGx1cw== ZGlsZG8= ZGlsZG9z dmlicmF0b3I= Ym9uZXJz ZXJlY3Rpb24= c2Nyb3R1bQ== dGVzdGljbGU= dGVzdGljbGVz
    Ym9sbG9jaw== bnV0c2Fjaw== YmFsbHNhY2s= YmFsbGJhZw== dGl0dGllcw== dGl0dHk= dGl0 Ym9vYnM= Ym9vYmllcw== Ym9vYnk=
    bmlwcGxl bmlwcGxlcw== aml6eg== Y3Vt Y3Vtc2hvdA== c3B1bms= c3Blcm0= ZWphY3VsYXRl ZWphY3VsYXRpb24= b3JnYXNt
    b3JnYXNtaWM= bWFzdHVyYmF0ZQ== bWFzdHVyYmF0aW9u bWFzdHVyYmF0aW5n Ymxvd2pvYg== Ymxvd2pvYnM= aGFuZGpvYg==
    aGFuZGpvYnM= cmltam9i cmltbWluZw== ZmVsY2hpbmc= ZmVsbGF0aW8= Y3VubmlsaW5ndXM= YW51cw== YnV0dGhvbGU= YnV0dHBsdWc=
    YnV0dGZ1Y2s= YXJzZWJhbmRpdA== c29kb215 c29kb21pc2U= c29kb21pdGU= YnVnZ2Vy YnVnZ2VyeQ== YnVnZ2VyZWQ= cG9ybg==
    cG9ybm8= cG9ybm9ncmFwaHk= cG9ybmh1Yg== eHh4 aGVudGFp bWlsZg== Z2FuZ2Jhbmc= dGhyZWVzb21l b3JneQ== YnVra2FrZQ==
    Ym9uZGFnZQ== YmRzbQ== ZmV0aXNo a2lua3k= Zm9yZXBsYXk= c2V4eQ== c2V4dWFs c2V4dA== c2V4dGluZw== dXBza2lydA==
    dm95ZXVy c3RyaXB0ZWFzZQ== c3RyaXBwZXI= YnJvdGhlbA== cHJvc3RpdHV0ZQ== cGltcA== cmFwZQ== cmFwZWQ= cmFwaXN0
    cmFwZXM= cmFwaW5n bW9sZXN0 bW9sZXN0ZXI= bW9sZXN0aW5n cGVkbw== cGFlZG8= cGVkb3BoaWxl cGFlZG9waGlsZQ== aW5jZXN0
    YmVzdGlhbGl0eQ== em9vcGhpbGlh bmVjcm9waGlsaWE= bmF6aXM= aGl0bGVy bmlnZ2Vy bmlnZ2Vycw== bmlnZ2E= bmlnZ2Fz
    Y2hpbms= Y2hpbmtz Z29vaw== c3BpYw== eWlk d29n Z29sbGl3b2c= cmFnaGVhZA== dG93ZWxoZWFk Z3lwcG8= cGlrZXk= cGlrZXlz
    ZmFnZ290 ZmFnZ290cw== ZmFn ZmFncw== cG9vZnRlcg== cG9vZg== dHJhbm55 dHJhbm5pZXM= bGVzYm8= cmV0YXJk cmV0YXJkcw==
    cmV0YXJkZWQ= c3Bhc3RpYw== c3Bheg== c3BhY2tlcg== bW9uZ29sb2lk Y3JhcA== Y3JhcHB5 Y3JhcHBpbmc= dHVyZA== dHVyZHM=
    cG9vIGhlYWQ= ZGFtbg== ZGFtbmVk Z29kZGFtbg== Z29kZGFt Ymxvb2R5IGhlbGw= aGVsbCBob2xl c29kIG9mZg== c29kZGluZw==
    cGlsbG9jaw== cGxvbmtlcg== aGVyb2lu Y29jYWluZQ== Y3JhY2toZWFk a2V0YW1pbmU= bWV0aA== anVua2ll ZnVjayBvZmY=
    ZnVjayB5b3U= ZnVjayB0aGlz cGlzcyBvZmY= cGlzcyB0YWtl ZWF0IHNoaXQ= c2hpdCBoZWFk c29uIG9mIGEgYml0Y2g=
    c3VjayBteSBkaWNr c3VjayBteSBjb2Nr YmlnIHRpdHM= YmlnIGNvY2s= YmxvdyBqb2I= aGFuZCBqb2I= YXJzZSBob2xl YXNzIGhvbGU=
    YmVsbCBlbmQ= a25vYiBoZWFk ZGljayBoZWFk Z28gdG8gaGVsbA== c2NyZXcgeW91 dXAgeW91cnM= c2h1dCB0aGUgZnVjayB1cA==
    d2hhdCB0aGUgZnVjaw== a2lsbCB5b3Vyc2VsZg== Z29sZGVuIHNob3dlcg== dGVhIGJhZ2dpbmc= d2V0IGRyZWFt amVyayBvZmY=
    amFjayBvZmY= dG9zcyBvZmY= ZmluZ2VyIGJhbmc= ZGVlcCB0aHJvYXQ= ZG9nIHN0eWxl bW9uZXkgc2hvdA== d2hpdGUgcG93ZXI=
    c2llZyBoZWls Zipjaw== ZnZjaw== ZnVjazNy Zipja2Vy ZnZja2Vy ZnVjazFuZw== ZnVjayFuZw== Zipja2luZw== ZnZja2luZw==
    c2gxdA== c2ghdA== JGhpdA== NWhpdA== c2hpNw== c2gxdHR5 c2ghdHR5 JGhpdHR5 NWhpdHR5 c2hpN3R5 YypudA== Y3ZudA==
    Y3VuNw== YjF0Y2g= YiF0Y2g= Ymk3Y2g= YjRzdGFyZA== YkBzdGFyZA== YmEkdGFyZA== YmE1dGFyZA== YmFzN2FyZA==
    NHNzaG9sZQ== QHNzaG9sZQ== YXNzaDBsZQ== YXNzaG9sMw== YSRzaG9sZQ== YTVzaG9sZQ== NHJzZWhvbGU= QHJzZWhvbGU=
    YXJzZWgwbGU= YXJzM2hvbGU= YXIkZWhvbGU= YXI1ZWhvbGU= dzRua2Vy d0Bua2Vy d2FuazNy dHc0dA== dHdAdA== N3dhdA==
    JGx1dA== NWx1dA== c2wqdA== c2x2dA== c2x1Nw== d2gwcmU= d2hvcjM= cHUkc3k= cHU1c3k= cCpzc3k= cHZzc3k= cGVuMXM=
    cGVuIXM= cDNuaXM= cGVuaSQ= cGVuaTU= cDBybg== bjFnZ2Vy biFnZ2Vy bmlnZzNy bmlnZzQ= bmlnZ0A= bjFnZ2E= biFnZ2E=
    ZjRnZ290 ZkBnZ290 ZmFnZzB0 ZmFnZ283 ZGlja2hlNGQ= ZGlja2hlQGQ= ZDFja2hlYWQ= ZCFja2hlYWQ= ZGlja2gzYWQ=
    YjBsbG9ja3M= Ym9sbG9jayQ= Ym9sbG9jazU= cDFzcw== cCFzcw== cGkkcw== cGk1cw== dDF0cw== dCF0cw== dGl0JA== dGl0NQ==
    N2l0cw== ajF6eg== aiF6eg== NG5hbA== QG5hbA== cjRwZQ== ckBwZQ== cmFwMw== bjR6aQ== bkB6aQ== bmF6MQ== bmF6IQ==
    Zi1jaw== Zi1ja2Vy Zi1ja2luZw== c2gqdA== c2gtdA== c2gqdHR5 c2gtdHR5 Yy1udA== Yip0Y2g= Yi10Y2g= YipzdGFyZA==
    Yi1zdGFyZA== KnNzaG9sZQ== LXNzaG9sZQ== KnJzZWhvbGU= LXJzZWhvbGU= dypua2Vy dy1ua2Vy dHcqdA== dHctdA== c2wtdA==
    d2gqcmU= d2gtcmU= cC1zc3k= cCpuaXM= cC1uaXM= cCpybg== cC1ybg== bipnZ2Vy bi1nZ2Vy bipnZ2E=
    `
    .trim()
    .split(/\s+/);
}
