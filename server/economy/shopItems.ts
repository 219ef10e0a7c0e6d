interface ShopItem {
  id: string
  kind: 'look' | 'widget'
  name: string
  /** In afarin; 0 is not for sale. */
  price: number
  /** Where a widget stands in the room. */
  slot: string | null
}

const look = (id: string, name: string, price: number): ShopItem => ({ id, kind: 'look', name, price, slot: null })
const widget = (id: string, name: string, slot: string, price: number): ShopItem => ({
  id,
  kind: 'widget',
  name,
  price,
  slot,
})

export const shopItems = [
  look('hair-curls', 'موی فرفری', 500),
  look('hair-bun', 'موی گوجه‌ای', 500),
  look('hair-side', 'موی فرق‌کج', 250),
  look('hair-spiky', 'موی سیخ‌سیخی', 350),
  look('hair-bob', 'موی کوتاه دخترونه', 250),
  look('hair-ponytail', 'موی دم‌اسبی', 350),
  look('outfit-hoodie', 'هودی', 500),
  look('outfit-shirt', 'پیراهن', 300),
  look('outfit-striped', 'تی‌شرت راه‌راه', 150),
  look('outfit-turtleneck', 'یقه‌اسکی', 400),
  look('outfit-cardigan', 'ژاکت بافتنی', 650),
  look('outfit-vest', 'جلیقه و پیراهن', 800),
  look('outfit-jacket', 'سویشرت زیپ‌دار', 1000),
  look('glasses-round', 'عینک گرد', 120),
  look('glasses-square', 'عینک چهارگوش', 300),
  look('headphones', 'هدفون', 900),
  look('colors', 'رنگ‌های ویژه', 1500),
  look('view-night', 'پنجرهٔ شب مهتابی', 800),
  look('view-dawn', 'پنجرهٔ صبح روشن', 600),
  look('view-forest', 'پنجرهٔ جنگل', 1000),
  look('view-ocean', 'پنجرهٔ دریا', 1200),
  look('view-library', 'قفسهٔ کتابخونه', 2500),
  look('desk-walnut', 'چوب گردویی', 150),
  look('desk-white', 'چوب سفید', 150),
  look('desk-lavender', 'چوب یاسی', 300),
  look('lamp', 'چراغ مطالعه', 350),
  look('plant-monstera', 'برگ‌انجیری', 450),
  look('plant-cactus', 'کاکتوس', 100),
  look('plant-flowers', 'گلدون گل', 250),
  look('book-stack', 'چند کتاب', 50),
  look('book-notebook', 'دفتر و مداد', 60),
  look('mug', 'ماگ داغ', 80),
  look('shelf', 'قفسهٔ دیواری', 550),
  look('frame-flame', 'قاب شعله', 0),
  widget('cat', 'پیشولک', 'rug', 3500),
  widget('dino', 'دینو کوچولو', 'rug', 4500),
  widget('hamster', 'همستر ورزشکار', 'floor', 3000),
  widget('owl', 'جغد شب‌بیدار', 'sill-left', 1800),
  widget('fish', 'ماهی قرمز', 'shelf', 1200),
  widget('lights', 'ریسهٔ چراغ', 'ceiling', 800),
  widget('lava', 'چراغ گدازه', 'corner', 1000),
  widget('fireflies', 'شیشهٔ کرم شب‌تاب', 'sill-right', 1400),
  widget('gramophone', 'گرامافون', 'shelf', 2500),
  widget('clock', 'ساعت دیواری', 'clock', 150),
  widget('poster', 'پوستر موشک', 'wall', 250),
  widget('lantern', 'فانوس', 'sill-right', 0),
  widget('torch', 'مشعل دیواری', 'wall', 0),
]
